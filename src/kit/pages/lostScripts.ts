// Lies in each document itself: without one of its scripts nothing else runs there, and no browser asks for it again.

const FIRST_DELAY_MS = 1000
const MAX_DELAY_MS = 16_000
const DELAY_KEY = 'reloadDelay'

function onError({ target }: Event): void {
  if (!(target instanceof HTMLScriptElement)) return
  // Browsers and networks put in scripts of their own, which may fail every time.
  if (target.src && !target.src.startsWith(location.origin)) return
  // The others would start an app that lacks its settings.
  stop()
  const [visit] = performance.getEntriesByType('navigation')
  const isRepeated = visit && 'type' in visit && visit.type === 'reload'
  void reloadAfter((isRepeated && Number(sessionStorage.getItem(DELAY_KEY))) || FIRST_DELAY_MS)
}

/** The delay grows from one document to the next, too, in case a script is gone for good. */
async function reloadAfter(delayMs: number): Promise<void> {
  const nextMs = Math.min(delayMs * 2, MAX_DELAY_MS)
  sessionStorage.setItem(DELAY_KEY, String(nextMs))
  await new Promise((resolve) => setTimeout(resolve, delayMs))
  const response = await fetch(location.href, { cache: 'no-store' }).catch(() => undefined)
  if (response?.ok) location.reload()
  else await reloadAfter(nextMs)
}

addEventListener('error', onError, true)
// From then on the app runs, and deals with what it loads itself.
addEventListener('DOMContentLoaded', () => removeEventListener('error', onError, true))

export {}
