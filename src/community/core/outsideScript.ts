/*
 * Adds scripts to the document and shares one promise per address, so that simultaneous callers
 * wait for the same load.
 */
import type { Failure } from '@/kit/failure'

const asked = new Map<string, Promise<void>>()

/** Loads another platform's script once; after a failure the next call tries again. */
export function loadScript(url: string): Promise<void> {
  const known = asked.get(url) ?? addScript(url)
  asked.set(url, known)
  // This only forgets the failed attempt; callers still get the rejection from `known`.
  known.catch(() => asked.delete(url))
  return known
}

function addScript(url: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script')
    script.src = url
    script.onload = () => resolve()
    script.onerror = () => {
      // The next try appends a new element.
      script.remove()
      reject({ code: 0, message: '网络繁忙' } satisfies Failure)
    }
    document.head.append(script)
  })
}
