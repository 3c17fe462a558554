/*
 * Pins down what callers can rely on: how options become a request, which outcomes resolve or
 * reject, and who hears of a change of network. `fetch` is replaced for requests and
 * `XMLHttpRequest` for downloads. Fake timers let the time-outs run without real waiting.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { download, networkStatus, onNetworkChange, request, type RequestOptions, setNetworkStatus } from '.'

/** Answers "/slow" never, as a server that hangs. */
const fetched = vi.fn(async (url: string, { signal }: RequestInit) => {
  if (url === '/down') throw new TypeError('Failed to fetch')
  if (url === '/slow') await new Promise((_, reject) => signal?.addEventListener('abort', reject))
  // Each answer has status 404, so awaiting a reply also demands that an error status resolves.
  return new Response(url === '/page' ? '<p>Hi</p>' : '{"code":200}', { status: 404 })
})

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetched)
})
afterEach(() => vi.useRealTimers())

// The columns are options, then the expected address, body and content type. In the first row the
// space becomes `+`, the plus `%2B`, `none` is left out, `ids` is joined to `1,2`, and `&`
// continues the query already there.
it.each<[RequestOptions, string, BodyInit | undefined, string | null]>([
  [
    { url: '/a?b=1', data: { q: '沪 A+1', none: undefined, ids: [1, 2] } },
    '/a?b=1&q=%E6%B2%AA+A%2B1&ids=1%2C2',
    undefined,
    null,
  ],
  [{ url: '/a', method: 'POST' }, '/a', undefined, null],
  [{ url: '/a', method: 'POST', data: { q: [1] } }, '/a', '{"q":[1]}', 'application/json'],
  [{ url: '/a', method: 'POST', data: 'q' }, '/a', 'q', 'application/json'],
  [
    { url: '/a', method: 'POST', data: { q: { r: 1 } }, as: 'form' },
    '/a',
    'q=%7B%22r%22%3A1%7D',
    'application/x-www-form-urlencoded',
  ],
  [{ url: '/a', method: 'PUT', data: {}, headers: { 'Content-Type': 'text/x' } }, '/a', '{}', 'text/x'],
])('sends %j', async (options, url, body, type) => {
  await request(options)
  const [address, init] = fetched.mock.lastCall ?? []
  expect([address, init?.body, new Headers(init?.headers).get('content-type')]).toEqual([url, body, type])
})

it('answers with every status, as JSON or text', async () => {
  expect(await request({ url: '/a' })).toMatchObject({ status: 404, data: { code: 200 } })
  expect(await request({ url: '/page' })).toMatchObject({ data: '<p>Hi</p>' })
})

it('says whether the network, the time or the caller ended a request', async () => {
  await expect(request({ url: '/down' })).rejects.toMatchObject({ reason: 'network' })

  // The expectation is attached before the clock moves, so the rejection finds a handler waiting.
  const late = expect(request({ url: '/slow', timeout: 500 })).rejects.toMatchObject({ reason: 'timeout' })
  vi.advanceTimersByTime(500)
  await late

  const given = request({ url: '/slow' })
  given.abort()
  await expect(given).rejects.toMatchObject({ reason: 'abort', message: '' })
})

it('lets a large file take its time, as long as bytes arrive', async () => {
  const call = {
    open() {},
    send() {},
    // A real `abort()` fires `onabort` as well.
    abort: () => call.onabort(),
    onabort() {},
    onprogress: (_: object) => {},
  }
  vi.stubGlobal('XMLHttpRequest', function () {
    return call
  })
  const failed = vi.fn()
  download({ url: '/manual.pdf', timeout: 500 }).catch(failed)
  // Five steps of 400 ms add up to 2000, far beyond the limit of 500, but no gap between two
  // progress events reaches it. The 500 ms of silence afterwards do.
  for (let loaded = 0; loaded < 5; loaded++) {
    await vi.advanceTimersByTimeAsync(400)
    call.onprogress({ loaded })
  }
  expect(failed).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(500)
  expect(failed).toHaveBeenCalledWith(expect.objectContaining({ reason: 'timeout' }))
})

it('tells when the phone loses its network and finds it again', () => {
  const seen: boolean[] = []
  const stop = onNetworkChange((status) => seen.push(status.isConnected))
  setNetworkStatus({ isConnected: false, networkType: 'none' })
  setNetworkStatus(undefined)
  // The last status comes after `stop()`, so `seen` must keep two entries while `networkStatus()`
  // still has to report it.
  stop()
  setNetworkStatus({ isConnected: false, networkType: 'none' })
  expect([seen, networkStatus().networkType]).toEqual([[false, true], 'none'])
})
