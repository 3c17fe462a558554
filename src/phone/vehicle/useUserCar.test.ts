/*
 * Checks several of the tab's composables together with the stores they read, while requests,
 * routes, page hooks and toasts are mocked. Each test starts with a saved user, fake time, cleared
 * storage and the vehicle 'red' with the terminal 't1'. It then changes a store, the pending
 * action or the bus, and moves the clock so that timers and promises can run. The mocked onShow
 * does nothing, so a test itself calls what a page would run when shown.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { bluetoothState } from '@/kit/devices'
import { toast } from '@/kit/feedback'
import { phoneStorage } from '@/kit/storage'
import { openProtectedStorage } from '@/kit/storage/protected'
import { requestAlarms } from '@/phone/core/api'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { UserUtil } from '@/phone/core/http'
import { openPagePopup } from '@/phone/core/pagePopup'
import { open } from '@/phone/core/routes'
import { savePendingWidgetAction } from '@/phone/core/widget'
import { useTerminalStore } from '@/phone/store/terminal'
import { useUnreadStore } from '@/phone/store/unread'
import { useVehicleStore } from '@/phone/store/vehicle'
import { useLaunchPopups } from './useLaunchPopups'
import { useMonthStat } from './useMonthStat'
import { useNewestAlarm } from './useNewestAlarm'
import { useRideReport } from './useRideReport'
import { useWidgetActions } from './useWidgetActions'

vi.mock('@/kit/feedback')
// Importing this module fails as it does when a chunk can't be fetched, which the last test relies
// on. A static import of it from anything loaded here would break the whole test file.
vi.mock('@/phone/app', () => {
  throw new Error('Failed to fetch dynamically imported module')
})
vi.mock('@/phone/core/routes', () => ({ open: vi.fn(async () => {}) }))
vi.mock('@/kit/pages', () => ({
  onShow: () => {},
  setTab: () => {},
  // Polling is a bare interval: the first run comes after one full period, and unmounting doesn't
  // stop it.
  usePolling: (intervalMs: number, run: () => unknown) => void setInterval(run, intervalMs),
  useUntilVisible: () => async () => {},
  // Built on setTimeout, so the fake clock drives it. It returns a cancel function because
  // useWidgetActions calls that before each new try.
  usePageTimer: () => ({
    after(ms: number, run: () => void) {
      const timer = setTimeout(run, ms)
      return () => clearTimeout(timer)
    },
  }),
}))
// Keeps the module's other exports and replaces only the opening. The popup it yields ignores its
// listeners, so an answer to it never arrives.
vi.mock('@/phone/core/pagePopup', async (load) => ({
  ...(await load<object>()),
  openPagePopup: vi.fn(async () => ({ once() {} })),
}))
vi.mock('@/phone/core/api')
vi.mock('@/phone/core/requestQuietly')

let terminal: ReturnType<typeof useTerminalStore>
let vehicle: ReturnType<typeof useVehicleStore>

/** Runs a composable as a page does. */
function use<T>(composable: () => T): T {
  // The composable runs inside a component's setup because lifecycle hooks and scope disposal need
  // an active instance. One that returns undefined is taken for a setup that never ran.
  let result: T | undefined
  mount({ setup: () => ((result = composable()), () => null) })
  if (result === undefined) throw new Error('Nothing was set up.')
  return result
}

// Unmounting stops the watchers of one test before the next one changes shared state such as
// bluetoothState.
enableAutoUnmount(afterEach)
beforeEach(async () => {
  vi.useFakeTimers()
  // This clears the recorded calls, so that counts start at zero in each test.
  vi.clearAllMocks()
  phoneStorage.clear()
  await openProtectedStorage()
  UserUtil.save({ userId: '7', SHIRO_SESSION_ID: 'token' })
  // The fresh pinia must be active before the stores are fetched, or they would carry over the
  // state of the previous test.
  setActivePinia(createPinia())
  terminal = useTerminalStore()
  vehicle = useVehicleStore()
  vehicle.setCarBaseInfo({ carUuid: 'red', carVin: 'VIN', terminalId: 't1' })
})

/**
 * A key whose methods only record their calls. onBeforeLockOrUnlock resolves synchronously, so the
 * lock command can be expected right after consumeWidgetAction returns.
 */
const keyOf = (lockState: 'locked' | 'unlocked') => ({
  blueConnectInfo: { usable: true },
  lockState,
  onBeforeLockOrUnlock: vi.fn(async (resolve: () => void) => resolve()),
  onLockStart: vi.fn(async () => {}),
  onUnlockStart: vi.fn(async () => {}),
  onFlashToot: vi.fn(async () => {}),
})

/**
 * Adds to the carVin from beforeEach what isReady in useWidgetActions still requires. Both
 * Bluetooth functions are on, as otherwise the handlers might only show a toast.
 */
function loadVehicle(): void {
  vehicle.setCarModalConfig({ modelId: 'm1', bluetAutomaticSwitchLock: true, bluetFindCar: true })
  vehicle.setCarDetailInfo({ carUuid: 'red' })
  terminal.setTerParam({})
  terminal.setTaskData({})
}

it('a widget’s action waits for the vehicle’s data and runs once, the newest of several', async () => {
  const key = keyOf('unlocked')
  savePendingWidgetAction('findCar')
  savePendingWidgetAction('toggleLock')
  const { consumeWidgetAction } = use(() => useWidgetActions({ key, onProjection: vi.fn() }))
  consumeWidgetAction()
  // Some twenty retries pass here uncounted, because isReady returns before it raises tries while
  // the vehicle's data is incomplete.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(key.onLockStart).not.toHaveBeenCalled()

  loadVehicle()
  // Now the tries count. Without a link the 13th exceeds the limit of 12, 6.5 seconds after the
  // data came, and the action runs anyway. The call that follows finds nothing pending.
  await vi.advanceTimersByTimeAsync(20_000)
  consumeWidgetAction()
  expect(key.onLockStart).toHaveBeenCalledOnce()
  expect(key.onUnlockStart).not.toHaveBeenCalled()
  expect(key.onFlashToot).not.toHaveBeenCalled()

  // Once the service has expired no key connects, so the rider learns of it at once.
  key.blueConnectInfo.usable = false
  savePendingWidgetAction('findCar')
  consumeWidgetAction()
  expect(key.onFlashToot).toHaveBeenCalledOnce()
  // The single toast belongs to the first counted try of the lock action. With an unusable key
  // findCar is ready at once and shows none.
  expect(toast).toHaveBeenCalledExactlyOnceWith('vehicle.connecting')
})

it.each([
  ['unlocks a vehicle that says it is locked', 0, true, 'onUnlockStart'],
  ['unlocks it also if the link came late', 5500, true, 'onUnlockStart'],
  ['locks one that says it is unlocked', 0, false, 'onLockStart'],
  ['locks one that says nothing, whatever was known before', 0, null, 'onLockStart'],
] as const)('once the key is linked, the widget’s lock button %s', async (_, linkMs, report, command) => {
  loadVehicle()
  const key = keyOf('locked')
  // bluetoothState is no pinia store, so the previous row's link and report would still be there
  // without this reset.
  Object.assign(bluetoothState, { connectedState: false, vehicleLockStatus: null })
  savePendingWidgetAction('toggleLock')
  use(() => useWidgetActions({ key, onProjection: vi.fn() })).consumeWidgetAction()
  await vi.advanceTimersByTimeAsync(linkMs)
  bluetoothState.connectedState = true
  // In the row with 5500 ms, twelve tries are used up when the link comes. The link raises the
  // limit to 16, and these 2 seconds use tries 13 to 16, so nothing may have run yet.
  await vi.advanceTimersByTimeAsync(2000)
  expect([key.onLockStart, key.onUnlockStart].some(({ mock }) => mock.calls.length)).toBe(false)

  // In the row without a report lockState stays 'locked'. Going by that old value would unlock the
  // vehicle, while the row expects it to be locked.
  key.lockState = report === false ? 'unlocked' : 'locked'
  bluetoothState.vehicleLockStatus = report
  // Without a report the tries go on: the first was at 0 ms and one follows every 500 ms, so the
  // 17th, at 8000 ms, exceeds 16 just as this wait ends.
  await vi.advanceTimersByTimeAsync(6000)
  expect(key[command]).toHaveBeenCalledOnce()
  expect(key.onLockStart.mock.calls.length + key.onUnlockStart.mock.calls.length).toBe(1)
})

it('keeps a month’s figures through responses that lack them, also for the next run in that month', async () => {
  vi.setSystemTime('2026-12-31T12:00:00')
  const month = use(useMonthStat)
  const respond = (data: unknown) => {
    // Each call queues exactly one response and lets one query use it, so the order of the respond
    // calls is the order of the answers.
    vi.mocked(requestQuietly).mockResolvedValueOnce({ code: 200, message: '', data })
    return month.queryRouteStat()
  }
  await respond({ mileageThisMonth: 12.3, driveTimeThisMonth: '45min' })
  await respond({ mileageThisMonth: 871.8 })
  await respond(undefined)
  // Time passes without another request, which shows that an answer lacking figures isn't asked
  // for again.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(requestQuietly).toHaveBeenCalledTimes(3)
  // The mileage is that of the second response and the driving time that of the first, since
  // neither later response brought a new one.
  const figures = {
    mileageThisMonth: { val: '871.8', unit: 'km' },
    driveTimeThisMonth: { val: '45', unit: 'min' },
  }
  expect(month.routeStatData).toEqual(figures)
  // A second instance shows the same figures although it has made no request.
  expect(use(useMonthStat).routeStatData).toEqual(figures)

  // In the new month the 45 minutes of December must not fill the gap, so the driving time falls
  // back to 0 h.
  vi.setSystemTime('2027-01-01T12:00:00')
  await respond({ mileageThisMonth: 0 })
  expect(month.routeStatData.driveTimeThisMonth).toEqual({ val: 0, unit: 'h' })
})

// The current vehicle is 小红 with the model 500. The same pair gives no name, another nickname is
// shown as it is, and without a nickname the model's name takes its place.
it.each([
  ['', { nickName: '小红', carModelName: '500' }],
  ['小蓝', { nickName: '小蓝', carModelName: '500' }],
  ['300', { nickName: '', carModelName: '300' }],
])('names the vehicle that raised the newest alarm only if it is another one: "%s"', async (name, car) => {
  vehicle.setCarBaseInfo({ carUuid: 'red', carVin: 'VIN', nickName: '小红', carModelName: '500' })
  useUnreadStore().setMessageNum(1)
  const row = { alarmName: '震动报警', ...car }
  vi.mocked(requestAlarms).mockResolvedValue({ code: 200, message: '', data: { list: [row] } })
  const alarm = use(useNewestAlarm)
  // Advancing by 0 ms lets the pending promises settle without reaching a later timer.
  await vi.advanceTimersByTimeAsync(0)
  expect(alarm).toEqual({ firstAlarmName: '震动报警', otherVehicle: name })
})

it('asks again for an alarm whose answer was lost, although no other one comes', async () => {
  useUnreadStore().setMessageNum(1)
  vi.mocked(requestAlarms)
    .mockRejectedValueOnce({ code: 300, message: '请求失败!', isUnanswered: true })
    .mockResolvedValue({ code: 200, message: '', data: { list: [{ alarmName: '震动报警' }] } })
  const alarm = use(useNewestAlarm)
  // The unread count stays at 1, so only the composable's own retry can bring the second request.
  // Exactly two calls also show that it stops once it has an answer.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(alarm.firstAlarmName).toBe('震动报警')
  expect(requestAlarms).toHaveBeenCalledTimes(2)
})

it('doesn’t take a vehicle that was renamed after its alarm for another one', async () => {
  useUnreadStore().setMessageNum(1)
  // The row is built when the request is made, so it bears the nickname that the vehicle has at
  // that moment, here the one before the renaming.
  vi.mocked(requestAlarms).mockImplementation(async () => {
    const { nickName } = vehicle.carBaseInfo
    return { code: 200, message: '', data: { list: [{ alarmName: '震动报警', nickName }] } }
  })
  vehicle.setCarBaseInfo({ carUuid: 'red', carVin: 'VIN', nickName: '小红' })
  const alarm = use(useNewestAlarm)
  await vi.advanceTimersByTimeAsync(0)
  vehicle.setCarBaseInfo({ carUuid: 'red', carVin: 'VIN', nickName: '大黄蜂' })
  await vi.advanceTimersByTimeAsync(0)
  expect(alarm.otherVehicle).toBe('')
})

describe('an offered ride report', () => {
  it('opens on the service’s last day and isn’t offered again; a day later it waits for the renewal', () => {
    const report = use(useRideReport)
    bus.emit('showRidingReportPopup', { data: [{ src: 'a.png', url: 'Q4' }], terminalId: 't1' })
    // A residue of -1 is past the last day, so the prompt to renew opens, the offer stays and
    // nothing is marked. With 0, the last day itself, the report opens.
    vehicle.setCarDetailInfo({ webServiceResidue: -1 })
    report.rrPopupGo()
    expect(openPagePopup).toHaveBeenCalledOnce()
    expect(report.rrPopupData).toHaveLength(1)
    expect(phoneStorage.get('riding_report_Q4')).toBe('')

    vehicle.setCarDetailInfo({ webServiceResidue: 0 })
    report.rrPopupGo()
    expect(open).toHaveBeenCalledWith('/pages/ridingReport/ridingReport', {
      query: expect.objectContaining({ terminalId: 't1', carVin: 'VIN', userId: '7', source: 'home_popup' }),
    })
    expect(report.rrPopupData).toBe(null)
    expect(phoneStorage.get('riding_report_Q4')).toBe(true)
  })

  it('is that of the vehicle which is current when it is opened', () => {
    const report = use(useRideReport)
    bus.emit('showRidingReportPopup', { data: [{ src: 'a.png', url: 'Q4' }], terminalId: 't1' })
    // The offer came for t1, but the current vehicle's terminal takes precedence over the one
    // stored with the offer, so the query carries t2.
    vehicle.setCarBaseInfo({ carUuid: 'blue', carVin: 'VIN2', terminalId: 't2' })
    report.rrPopupGo()
    expect(open).toHaveBeenCalledWith('/pages/ridingReport/ridingReport', {
      query: expect.objectContaining({ terminalId: 't2', carVin: 'VIN2' }),
    })
  })
})

it('doesn’t trouble a rider with checks whose code was lost', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // showPopup has to resolve as well: a rejection would fail the test here, before the toast is
  // checked.
  await use(() => useLaunchPopups({ isReportShown: () => false })).showPopup()
  expect(toast).not.toHaveBeenCalled()
})
