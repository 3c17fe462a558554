/*
 * Runs the offers that come up unasked, and the version check that a rider taps, against a faked
 * back-end, and checks which popups open and when. A test puts answers into data under their URL,
 * the mocked request hands them out, and opened lists the pages that reached open. A popup stays
 * open until the test calls closePopup. That matters across tests too, because the queue in
 * popupTurns lives as long as the module: a queued popup that is left open would hold up all later
 * ones.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { Cancelled } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { pictureInfo } from '@/kit/files'
import { hasOpenLayer, whileHere } from '@/kit/pages'
import { phoneStorage } from '@/kit/storage'
import { openProtectedStorage } from '@/kit/storage/protected'
import { BaseUrl } from '@/phone/core/baseUrl'
import { globalData } from '@/phone/core/globalData'
import { type RequestOptions, UserUtil } from '@/phone/core/http'
import { open, preload } from '@/phone/core/routes'
import { usePollingStore } from '@/phone/store/polling'
import { useVehicleStore } from '@/phone/store/vehicle'
import { checkActivity, checkAppVersion, checkRidingReport, clickCheckAppVersion } from '.'
import { queryNotice } from './notices'

/**
 * Hoisted, because vi.mock factories run before the module's ordinary constants exist.
 */
const request = vi.hoisted(() => vi.fn<(options: RequestOptions) => Promise<unknown>>())
vi.mock('@/phone/core/http', async (load) => ({
  ...(await load<object>()),
  request,
  // Without a client id, queryNotice would return before its request.
  getClientId: () => 'this phone',
}))
vi.mock('@/kit/pages')
vi.mock('@/kit/feedback')
vi.mock('@/kit/files')

const atOnce = async () => {}
const UPGRADE = '/pages/popup/upgradePopup'
const ACTIVITY = '/pages/popup/activityPopup'

let data: Record<string, unknown>
/**
 * Runs the handler that was registered last for 'closed', which ends that popup's turn.
 */
let closePopup: () => void
const opened = () => vi.mocked(open).mock.calls.map(([url]) => url)
/**
 * The offers travel as JSON inside htmlContent, so plain words there amount to no offer.
 */
const offer = (html: string) => ({ rows: [{ htmlContent: html }] })

beforeEach(async () => {
  await openProtectedStorage()
  vi.useFakeTimers()
  vi.clearAllMocks()
  // Clears the flags of offers already shown, which would hide the same offers from the next test.
  phoneStorage.clear()
  setActivePinia(createPinia())
  // This object belongs to a module and is not renewed with the stores, so it is reset by hand.
  globalData.updateLater = false
  data = {}
  vi.mocked(pictureInfo).mockResolvedValue({ path: '', width: 1, height: 1 })
  // Passes the request through, as if the rider had stayed on the page.
  vi.mocked(whileHere).mockImplementation((request) => request)
  vi.mocked(preload).mockResolvedValue(true)
  // Looks the answer up at the time of the call, so a test can change data between two checks.
  request.mockImplementation(async ({ url }) => ({ code: 200, message: '', data: data[url] }))
  vi.mocked(open).mockImplementation(async () => {
    // Other events, such as readNotice, are dropped, so no notice is ever marked as read here.
    const once = (name: string, handler: (...values: never) => void) => {
      if (name === 'closed') closePopup = () => Reflect.apply(handler, undefined, [])
      return () => {}
    }
    return { emit: () => {}, on: once, once, off: () => {} }
  })
})

it.each([
  ['99.0.0', true],
  ['0.0.1', false],
  ['', false],
])('offers version %s: %s', async (versionNo, isOffered) => {
  data[BaseUrl.queryAppLatestSystemVersion] = { versionNo }
  void checkAppVersion(atOnce)
  await vi.runAllTimersAsync()
  expect(opened()).toEqual(isOffered ? [UPGRADE] : [])
  if (isOffered) closePopup()

  globalData.updateLater = true
  await checkAppVersion(atOnce)
  expect(await clickCheckAppVersion()).toBe(isOffered)
  // Once updateLater is set, the unasked check opens nothing more, while the tapped one still
  // does: two entries in all for 99.0.0.
  expect(opened()).toEqual(isOffered ? [UPGRADE, UPGRADE] : [])
  expect(toast).toHaveBeenCalledTimes(isOffered ? 0 : 1)
})

it('tells nobody of the version who has turned to another page since they asked', async () => {
  vi.mocked(whileHere).mockRejectedValue(new Cancelled())
  data[BaseUrl.queryAppLatestSystemVersion] = { versionNo: '99.0.0' }
  await expect(clickCheckAppVersion()).rejects.toThrow(Cancelled)
  expect(opened()).toEqual([])
})

it('shows an activity once it has its picture, also when two checks find it, and over no other page', async () => {
  data[BaseUrl.getDocumentsList] = offer('[{"url":"/sunrise"}]')
  // Fails only the first picture. The checks further down get the default size and succeed.
  vi.mocked(pictureInfo).mockRejectedValueOnce(new Error('not found'))
  await checkActivity(atOnce)
  expect(opened()).toEqual([])

  let comeBack = () => {}
  const isBack = new Promise<void>((resolve) => (comeBack = resolve))
  // Both checks find the offer while its flag is unset, and both wait for the page before they
  // queue up.
  const checks = [checkActivity(() => isBack), checkActivity(() => isBack)]
  await vi.runAllTimersAsync()
  expect(opened()).toEqual([])
  comeBack()
  await vi.runAllTimersAsync()
  expect(opened()).toEqual([ACTIVITY])
  // Stands in for the popup, which stores this flag itself. It must be set before closing, because
  // the second check's turn starts then and looks at the flag again.
  phoneStorage.set('activity_closed_/sunrise', true)
  closePopup()
  await Promise.all(checks)
  expect(opened()).toEqual([ACTIVITY])

  data[BaseUrl.getDocumentsList] = offer('coming soon')
  await checkActivity(atOnce)
  expect(opened()).toEqual([ACTIVITY])
})

it('opens nothing unasked that can’t be loaded', async () => {
  data = {
    [BaseUrl.queryNoticeList]: { list: [{ id: '9' }] },
    [BaseUrl.getDocumentsList]: offer('[{"url":"/sunrise"}]'),
    [BaseUrl.queryAppLatestSystemVersion]: { versionNo: '99.0.0' },
  }
  vi.mocked(preload).mockResolvedValue(false)
  await Promise.all([queryNotice(), checkActivity(atOnce), checkAppVersion(atOnce)])
  expect(opened()).toEqual([])
})

it('offers a ride report as soon as there is a vehicle, and gives up after six seconds', async () => {
  const told = vi.fn()
  const stop = bus.on('showRidingReportPopup', told)
  vi.spyOn(UserUtil, 'isLogin').mockReturnValue(true)
  data[BaseUrl.getDocumentsList] = offer('[{"url":"2025-Q4"}]')

  void checkRidingReport()
  // hasCar polls six times, a second apart, and gives up after 6000 ms, so the vehicle that is set
  // after 7000 ms comes too late for this check.
  await vi.advanceTimersByTimeAsync(7000)
  useVehicleStore().setCarBaseInfo({ carVin: 'VIN', terminalId: '42' })
  await vi.advanceTimersByTimeAsync(7000)
  expect(told).not.toHaveBeenCalled()

  // Can be awaited without moving the clock, because the vehicle is found before the first delay.
  await checkRidingReport()
  expect(told).toHaveBeenCalledExactlyOnceWith({ data: [{ src: '', url: '2025-Q4' }], terminalId: '42' })
  phoneStorage.set('riding_report_2025-Q4', true)
  await checkRidingReport()
  expect(told).toHaveBeenCalledOnce()
  stop()
})

it('shows a notice neither over what the rider has open nor over a ride report', async () => {
  const told = vi.fn()
  const stop = bus.on('showRidingReportPopup', told)
  vi.spyOn(UserUtil, 'isLogin').mockReturnValue(true)
  useVehicleStore().setCarBaseInfo({ carVin: 'VIN' })
  data[BaseUrl.queryNoticeList] = { list: [{ id: '9' }] }
  data[BaseUrl.getDocumentsList] = offer('[{"url":"2025-Q4"}]')

  // The notice already holds its turn while it looks every second whether the layer has gone.
  vi.mocked(hasOpenLayer).mockReturnValue(true)
  void queryNotice()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(opened()).toEqual([])
  vi.mocked(hasOpenLayer).mockReturnValue(false)
  // Queues behind the notice, which opens within a second but keeps its turn until it is closed.
  const checked = checkRidingReport()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(opened()).toEqual(['/pages/popup/noticePopup'])
  expect(told).not.toHaveBeenCalled()

  closePopup()
  await checked
  expect(told).toHaveBeenCalledOnce()
  stop()
})

it('looks for notices every ten minutes, but neither while one is open nor in the background', async () => {
  data[BaseUrl.queryNoticeList] = { list: [{ id: '9' }] }
  // Three hours hold 18 intervals of ten minutes, so a timer that still ran would show up as extra
  // requests.
  const hoursLater = () => vi.advanceTimersByTimeAsync(3 * 3_600_000)
  void queryNotice()
  await hoursLater()
  expect(request).toHaveBeenCalledTimes(1)
  closePopup()
  // The interval starts afresh when the popup closes, so the next request is due exactly 600,000
  // ms later.
  await vi.advanceTimersByTimeAsync(600_000)
  expect(request).toHaveBeenCalledTimes(2)

  closePopup()
  // The timer goes on in the background, but queryNotice returns before it sends anything.
  usePollingStore().appShow = false
  await hoursLater()
  expect(request).toHaveBeenCalledTimes(2)
})
