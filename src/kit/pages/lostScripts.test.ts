/*
 * Replays a document's start against a freshly imported `lostScripts`, with a faked `setTimeout`,
 * `fetch` and `location.reload`. Each `lose` imports the module, dispatches an error on an
 * element, then fires `DOMContentLoaded`, which ends the listening. Session storage survives
 * between calls within a test, so a second `lose` continues the first one's delay.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'

const request = vi.fn<typeof fetch>()
const reload = vi.fn()

/** Starts a document, loses something on the way, and starts the app. */
async function lose(src: string, type = 'navigate'): Promise<void> {
  const visit = Object.assign(performance.mark('visit'), { type })
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([visit])
  // Without this, a second import would return the cached module and add no listeners.
  vi.resetModules()
  await import('./lostScripts')
  fail(src)
  dispatchEvent(new Event('DOMContentLoaded'))
}

function fail(src: string): void {
  const element = document.createElement(src.endsWith('.js') ? 'script' : 'img')
  // An unknown type keeps the browser from fetching or running the script, so the only error is
  // the one dispatched here.
  element.setAttribute('type', 'inert')
  element.src = src
  document.head.appendChild(element).dispatchEvent(new Event('error'))
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  vi.stubGlobal(
    'fetch',
    request.mockReset().mockImplementation(async () => new Response()),
  )
  vi.stubGlobal('stop', () => {})
  vi.spyOn(location, 'reload').mockImplementation(reload.mockReset())
})
afterEach(() => {
  vi.useRealTimers()
  sessionStorage.clear()
})

it('loads anew once the document can be had, and ever more slowly if that doesn’t help', async () => {
  // Two failed requests make the waits 1000 + 2000 + 4000 = 7000 ms.
  request.mockRejectedValueOnce(new TypeError()).mockResolvedValueOnce(new Response('', { status: 502 }))
  await lose('/app.js')
  await vi.advanceTimersByTimeAsync(6999)
  expect(reload).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(reload).toHaveBeenCalledOnce()

  // The last wait of 4000 stored 8000, which counts only because this visit is a reload.
  await lose('/app.js', 'reload')
  await vi.advanceTimersByTimeAsync(7999)
  expect(reload).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(1)
  expect(reload).toHaveBeenCalledTimes(2)
})

it('leaves a document alone that lost only a picture or a foreign script, or whose app runs', async () => {
  await lose('/cover.png')
  await lose('https://elsewhere.cn/injected.js')
  // `DOMContentLoaded` has already fired, so even an own script's error is ignored.
  fail('/app.js')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(request).not.toHaveBeenCalled()
})
