/*
 * Checks when the component asks for an address, what it shows and what it emits as `location`.
 * The address service is mocked and answers with one street unless a test says otherwise; the
 * page's show hook is collected, so that `showPage` can run it at will. The tests go from a plain
 * answer over invalid, repeated and late ones to failures and the timing of repeats.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { type MapServiceResult, regeo } from '@/phone/core/mapService'
import LocationText from './LocationText.vue'

let onShows: (() => void)[] = []
const showPage = () => onShows.forEach((run) => run())
vi.mock('@/phone/core/routes', () => ({}))
vi.mock('@/kit/pages/hooks', async (load) => ({
  ...(await load<object>()),
  // Keeps the callbacks instead of registering them with a page, as the component is mounted
  // without one.
  onShow: (run: () => void) => onShows.push(run),
}))
vi.mock('@/phone/core/mapService', async (load) => ({ ...(await load<object>()), regeo: vi.fn() }))

/**
 * The city is an empty list here, not a text. The street alone is what remains of the full address
 * without province, district and township.
 */
const region = { country: '中国', province: '浙江省', city: [], district: '滨江区', township: '长河街道' }
const found = (street: string): MapServiceResult => ({
  code: 200,
  data: {
    regeocode: { formatted_address: `浙江省滨江区长河街道${street}`, addressComponent: region },
  },
})

beforeEach(() => {
  // Drops the callbacks of earlier tests, which `showPage` would otherwise run too.
  onShows = []
  vi.mocked(regeo).mockReset().mockResolvedValue(found('江陵路8号'))
})

it('shows the street alone where the region is known anyway', async () => {
  const view = mount(LocationText, { props: { lnglat: ['120.17', '30.2'], simpleAddress: true } })
  await flushPromises()
  expect(regeo).toHaveBeenCalledWith({ location: '120.17,30.2' })
  expect(view.text()).toBe('江陵路8号')
  expect(view.emitted('location')).toEqual([['江陵路8号']])
})

it('asks for no place that cannot be', async () => {
  // A latitude can't exceed 90, so 200 must be turned down before any request.
  const view = mount(LocationText, { props: { lnglat: [0, 200] } })
  await flushPromises()
  expect(regeo).not.toHaveBeenCalled()
  expect(view.text()).toBe('--')
  expect(view.emitted('location')).toEqual([[null]])
})

it('keeps to the latest place: the same one is not asked again, a late answer is dropped', async () => {
  const view = mount(LocationText, { props: { lnglat: [120, 30] } })
  await flushPromises()
  // A new array with equal numbers: the comparison has to go by value, not by identity.
  await view.setProps({ lnglat: [120, 30] })
  expect(regeo).toHaveBeenCalledOnce()

  let answerLate = (_: MapServiceResult) => {}
  // Holds back just the answer for 121. The request for 122 gets the usual answer at once, so the
  // old street arrives last and must not replace it.
  vi.mocked(regeo).mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)))
  await view.setProps({ lnglat: [121, 30] })
  await view.setProps({ lnglat: [122, 30] })
  await flushPromises()
  answerLate(found('旧路1号'))
  await flushPromises()
  expect(view.text()).toContain('江陵路8号')

  vi.mocked(regeo).mockRejectedValueOnce({ code: -100, message: '' })
  await view.setProps({ lnglat: [123, 30] })
  await flushPromises()
  expect(view.text()).toContain('江陵路8号')
  // One event for 120 and one for 122; the dropped answer and the failure add none.
  expect(view.emitted('location')).toHaveLength(2)
})

it('asks again for a place that stays the same when the page shows after a failure', async () => {
  vi.mocked(regeo).mockRejectedValueOnce({ code: -100, message: '' })
  const view = mount(LocationText, { props: { lnglat: [120, 30] } })
  await flushPromises()
  showPage()
  await flushPromises()
  showPage()
  expect(view.text()).toContain('江陵路8号')
  // The first request failed and the first show repeated it. The second show asks nothing, because
  // the address is known by then.
  expect(regeo).toHaveBeenCalledTimes(2)
})

// A lost request is repeated every five seconds, 20 / 5 = 4 times in the measured span. One
// refused with -102 is not repeated at all.
it.each([
  ['lost', -100, 4],
  ['refused', -102, 0],
])(
  'repeats a %s request at most every five seconds, and only where it is seen',
  async (_, code, requests) => {
    vi.useFakeTimers()
    vi.mocked(regeo).mockRejectedValue({ code, message: '' })
    const view = mount(LocationText, { props: { lnglat: [120, 30] } })
    for (const longitude of [121, 122, 123]) await view.setProps({ lnglat: [longitude, 30] })
    const requestsIn20Seconds = async () => {
      // Clears the counted calls but keeps the rejecting answer, so the requests made before the
      // span don't count.
      vi.mocked(regeo).mockClear()
      await vi.advanceTimersByTimeAsync(20_000)
      return vi.mocked(regeo).mock.calls.length
    }
    // The page has not been shown yet, so no repeat may run, although the requests have failed.
    expect(await requestsIn20Seconds()).toBe(0)
    showPage()
    expect(await requestsIn20Seconds()).toBe(requests)
    view.unmount()
    vi.useRealTimers()
  },
)
