import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { asRecord, asRecords } from '@/kit/data'
import { setNetworkStatus } from '@/kit/network'
import { phoneStorage } from '@/kit/storage'
import { type ApiEnvelope, type RequestOptions, UserUtil } from '@/phone/core/http'
import { createTracker } from '.'

const request = vi.hoisted(() => vi.fn<(options: RequestOptions) => Promise<ApiEnvelope>>())
vi.mock('@/phone/core/http', () => ({ request, UserUtil: { get: vi.fn() } }))
vi.mock('@/phone/core/routes', () => ({}))
vi.mock('@/kit/pages', () => ({ getCurrentPages: () => [{ route: 'pages/report' }] }))

const offline = { code: 300, message: 'No network', errMsg: 'request:fail' }
const refused = { code: 300, message: 'Unknown event' }

/** The names of the events in each batch that was sent. */
const batches = () =>
  request.mock.calls.map(([{ data }]) => asRecords(asRecord(data).events).map((event) => event.event_id))
const stored = (place: string) => asRecords(phoneStorage.get(place)).map((event) => event.event_id)
const names = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => `e${first + index}`)
const fill = (tracker: ReturnType<typeof createTracker>, first: number, last: number) =>
  names(first, last).forEach((name) => tracker.track(name))

beforeEach(() => {
  vi.useFakeTimers()
  phoneStorage.clear()
  request.mockReset().mockResolvedValue({ code: 200, message: '', data: null })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => vi.useRealTimers())

it('says who did what where, and keeps its own marks to itself', async () => {
  const user = { userId: '7', nickName: '', telephone: '', email: '', userImg: '', token: 'secret' }
  vi.mocked(UserUtil.get).mockReturnValue(user)
  const tracker = createTracker()
  tracker.provideTerminalId(() => 'T1')
  tracker.stayEnd()
  tracker.stayStart()
  vi.advanceTimersByTime(1200)
  tracker.stayEnd()
  expect(JSON.stringify({ ...localStorage })).not.toContain('secret')

  await tracker.flush()
  const sent = asRecords(asRecord(request.mock.lastCall?.[0].data).events)
  expect(sent).toEqual([
    expect.objectContaining({ uid: '7', tid: 'T1', props: { page: 'pages/report', dur_ms: 1200 } }),
  ])
  expect(Object.keys(sent[0] ?? {}).filter((field) => field.startsWith('_'))).toEqual([])
})

it('sends a full batch at once and a smaller one within a minute of its first event', async () => {
  const tracker = createTracker()
  fill(tracker, 1, 28)
  vi.advanceTimersByTime(59_000)
  tracker.track('e29')
  expect(request).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(batches()).toEqual([names(1, 29)])

  fill(tracker, 30, 59)
  await vi.advanceTimersByTimeAsync(0)
  expect(batches()[1]).toEqual(names(30, 59))
})

it('sends again, once, what was on its way when the app was killed', async () => {
  const killed = createTracker()
  fill(killed, 1, 29)
  const beforeMove = phoneStorage.get('_trk')
  request.mockReturnValueOnce(new Promise(() => {}))
  void killed.flush()
  killed.track('e30')
  expect([stored('_trk_if'), stored('_trk')]).toEqual([names(1, 29), ['e30']])

  // Killed between the two writes, the batch lies in both places.
  phoneStorage.set('_trk', beforeMove)
  request.mockClear()
  createTracker().restore()
  await vi.advanceTimersByTimeAsync(1500)
  expect(batches()).toEqual([names(1, 29)])
  expect([stored('_trk_if'), stored('_trk')]).toEqual([[], []])
})

it('drains batch after batch', async () => {
  const tracker = createTracker()
  fill(tracker, 1, 75)
  await tracker.flush({ drain: true })
  await vi.advanceTimersByTimeAsync(0)
  expect(batches().map((batch) => batch.length)).toEqual([30, 30, 15])
})

it('waits longer after each failure, and no longer once the network is back', async () => {
  vi.spyOn(Math, 'random').mockReturnValue(1)
  request.mockRejectedValue(offline)
  const tracker = createTracker()
  tracker.track('e1')
  await tracker.flush()
  for (const wait of [5750, 11_500, 23_000, 46_000, 92_000, 184_000, 345_000, 345_000]) {
    request.mockClear()
    await vi.advanceTimersByTimeAsync(wait - 1)
    expect(request).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(request).toHaveBeenCalledTimes(1)
  }

  request.mockResolvedValue({ code: 200, message: '', data: null })
  setNetworkStatus({ isConnected: true, networkType: 'wifi' })
  await vi.advanceTimersByTimeAsync(1000)
  expect(stored('_trk')).toEqual([])
})

it('puts a refused batch back in front of the queue, and sends it again unchanged', async () => {
  const tracker = createTracker()
  fill(tracker, 1, 20)
  request.mockRejectedValueOnce(refused)
  await tracker.flush()
  tracker.track('e21')
  expect(stored('_trk')).toEqual(names(1, 21))
  await vi.advanceTimersByTimeAsync(60_000)
  expect(batches()).toEqual([names(1, 20), names(1, 20), ['e21']])
})

it('keeps the newest 500', () => {
  phoneStorage.set(
    '_trk',
    names(1, 500).map((name) => ({ event_id: name })),
  )
  createTracker().track('e501')
  expect(stored('_trk')).toEqual(names(2, 501))
})
