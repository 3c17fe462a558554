import { afterEach, beforeEach, expect, it, vi } from 'vitest'

const request = vi.fn<typeof fetch>()
const reload = vi.fn()

/** Starts a document, loses something on the way, and starts the app. */
async function lose(tag: 'script' | 'img', type = 'navigate'): Promise<void> {
  const visit = Object.assign(performance.mark('visit'), { type })
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([visit])
  vi.resetModules()
  await import('./lostScripts')
  fail(tag)
  dispatchEvent(new Event('DOMContentLoaded'))
}

const fail = (tag: string) =>
  document.head.appendChild(document.createElement(tag)).dispatchEvent(new Event('error'))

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
  request.mockRejectedValueOnce(new TypeError()).mockResolvedValueOnce(new Response('', { status: 502 }))
  await lose('script')
  await vi.advanceTimersByTimeAsync(6999)
  expect(reload).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(reload).toHaveBeenCalledOnce()

  await lose('script', 'reload')
  await vi.advanceTimersByTimeAsync(7999)
  expect(reload).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(1)
  expect(reload).toHaveBeenCalledTimes(2)
})

it('leaves a document alone that lost only a picture, or whose app runs', async () => {
  await lose('img')
  fail('script')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(request).not.toHaveBeenCalled()
})
