import type { Failure } from './failure'
import { t } from './text'
import './texts'

const asked = new Map<string, Promise<void>>()

/** Adds another platform's script, once however many want it; after a failure the next one tries again. */
export function loadScript(url: string): Promise<void> {
  const known = asked.get(url) ?? addScript(url)
  asked.set(url, known)
  known.catch(() => asked.delete(url))
  return known
}

function addScript(url: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script')
    script.src = url
    script.onload = () => resolve()
    script.onerror = () => {
      script.remove()
      reject({ code: 0, message: t('kit.failed') } satisfies Failure)
    }
    document.head.append(script)
  })
}
