import type { Failure } from './failure'
import { t } from './text'
import './texts'

const scripts = new Map<string, Promise<void>>()

/** Loads a third-party script once, however often it is called. After a failure the next call tries again. */
export function loadScript(url: string): Promise<void> {
  const loading = scripts.get(url) ?? addScript(url)
  scripts.set(url, loading)
  loading.catch(() => scripts.delete(url))
  return loading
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
