/*
 * Runs the Bluetooth key against simulated devices. `simulation` decides what the phone and the
 * vehicle do, the mocked `request` plays the back-end, and the tests read the lock state, the
 * reader's switch and the dialogs. The setup opens the storage before saving the user, and creates
 * the pinia before the stores. It chooses the vehicle before mounting the composable. Connecting
 * takes time on the fake clock, so a test that needs the key connected awaits `link()` first.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { bluetoothKeyEngine, bluetoothState } from '@/kit/devices'
import { resetPhone, simulation } from '@/kit/devices/simulation'
import { confirm, toast } from '@/kit/feedback'
import { phoneStorage } from '@/kit/storage'
import { usePage } from '@/kit/pages'
import { openProtectedStorage } from '@/kit/storage/protected'
import { BaseUrl } from '@/phone/core/baseUrl'
import { type ApiEnvelope, type RequestOptions, UserUtil } from '@/phone/core/http'
import { peekPendingWidgetAction, savePendingWidgetAction } from '@/phone/core/widget'
import { useLiveDataStore } from '@/phone/store/liveData'
import { useTerminalStore } from '@/phone/store/terminal'
import { useVehicleStore } from '@/phone/store/vehicle'
import { useBlue } from './useBlue'
import { formatNfcUid } from './useNfcReader'

vi.mock('@/kit/pages')
vi.mock('@/kit/feedback')
vi.mock('@/kit/network', async (load) => ({ ...(await load<object>()), request: async () => ({}) }))
/**
 * `vi.mock` is moved above the other statements, so a mock that its factory uses has to be created
 * by `vi.hoisted`.
 */
const request = vi.hoisted(() => vi.fn<(options: RequestOptions) => Promise<ApiEnvelope>>())
vi.mock('@/phone/core/http', async (load) => ({ ...(await load<object>()), request }))

let liveData: ReturnType<typeof useLiveDataStore>
let vehicle: ReturnType<typeof useVehicleStore>
let key: ReturnType<typeof useBlue>

beforeEach(async () => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  // The watch on the terminal refreshes only while the page is visible.
  vi.mocked(usePage, { partial: true }).mockReturnValue({ isVisible: true })
  resetPhone()
  phoneStorage.clear()
  Object.assign(simulation.permissions, { bluetooth: 'granted', location: 'granted' })
  request.mockImplementation(async () => ({ code: 200, message: '', data: undefined }))
  await openProtectedStorage()
  UserUtil.save({ userId: '7', SHIRO_SESSION_ID: 'token' })
  setActivePinia(createPinia())
  liveData = useLiveDataStore()
  vehicle = useVehicleStore()
  // The engine is shared by all the tests here, so it is released from its vehicle before the next
  // one is chosen.
  bluetoothKeyEngine.connectTo(undefined)
  vehicle.setCarBaseInfo({ carUuid: 'red', carVin: 'VIN', terminalId: '1', tboxId: 'T1' })
  vehicle.setCarModalConfig({ modelId: 'm1', bluetAutomaticSwitchLock: true })
  mount({ setup: () => ((key = useBlue()), () => null) })
})

const link = () => vi.advanceTimersByTimeAsync(2000)

it('leaves no log for the next rider', async () => {
  await link()
  // Makes sure that there is something to clear, or the check after the logout would prove
  // nothing.
  expect(bluetoothState.logs).not.toEqual([])
  bus.emit('USER_LOGIN_OUT', UserUtil.get())
  expect(bluetoothState.logs).toEqual([])
})

it('shows what the vehicle says itself before what the back-end knows, and "locked" without a service', async () => {
  // Without a link the back-end's value counts, and 1 means unlocked.
  liveData.setCarRealTimeData({ openStatusVal: 1 })
  expect(key.lockState).toBe('unlocked')
  await link()
  expect(key.lockState).toBe('unlocked')
  // The back-end still says unlocked, but over the link the vehicle's own report wins.
  Object.assign(simulation.vehicle, { carVin: 'VIN', isLocked: true })
  expect(key.lockState).toBe('locked')
  simulation.vehicle.isLocked = false
  expect(key.lockState).toBe('unlocked')
  // With no service left the key isn't usable, which is tested before any report is looked at. The
  // link is given up as well.
  vehicle.setCarDetailInfo({ webServiceResidue: 0 })
  expect(key.lockState).toBe('locked')
  expect(bluetoothState.connectedState).toBe(false)
})

describe('unlocking', () => {
  it('shows its success for a second, then what the vehicle reports', async () => {
    simulation.vehicle.isLocked = true
    await link()
    void key.onUnlockStart()
    expect(key.lockState).toBe('unlocking')
    // The command has succeeded by now. Its success shows for 1000 ms from then on, so the next
    // step of 1000 ms is past its end.
    await vi.advanceTimersByTimeAsync(900)
    expect(key.lockState).toBe('unlock_success')
    await vi.advanceTimersByTimeAsync(1000)
    expect(key.lockState).toBe('unlocked')
  })

  it('goes back at once and says so when the vehicle refuses', async () => {
    await link()
    // The command then rejects, so the slide state is emptied at once and the vehicle's report
    // counts again.
    simulation.bluetooth.commands = 'refused'
    void key.onUnlockStart()
    await vi.advanceTimersByTimeAsync(900)
    expect(key.lockState).toBe('locked')
    expect(toast).toHaveBeenCalledOnce()
  })
})

// After 100 ms the state is "locking", after 900 ms "lock_success". In both the unlocking is
// ignored, since a new command may follow only an empty state or "unlock_success".
it.each([
  ['while it locks', 100],
  ['right after it has locked', 900],
])('stays locked when a double tap on the widget asks for the opposite %s', async (_, pauseMs) => {
  simulation.vehicle.isLocked = false
  await link()
  void key.onLockStart()
  await vi.advanceTimersByTimeAsync(pauseMs)
  void key.onUnlockStart()
  await vi.advanceTimersByTimeAsync(3000)
  expect(key.lockState).toBe('locked')
})

it.each([
  ['takes the place of a waiting tap on the widget’s lock', 'toggleLock', ''],
  ['leaves the projection that the widget was tapped for', 'projection', 'projection'],
] as const)('a lock by hand %s', async (_, tapped, left) => {
  savePendingWidgetAction(tapped)
  await link()
  void key.onLockStart()
  // No time needs to pass: the waiting tap is cleared before the command is sent.
  expect(peekPendingWidgetAction()).toBe(left)
})

// In the first case both permissions are granted, so what remains is that the vehicle isn't near.
// In the second the dialog leads to the system's settings, and only that one has a title, which
// the last check relies on.
it.each([
  ['out of reach', {}, 'app.appTip126', false],
  ['location blocked', { location: 'blocked' }, 'app.appTip971', true],
])('the gate explains itself: %s', async (_, permissions, content, leadsToSettings) => {
  simulation.bluetooth.isVehicleNear = false
  Object.assign(simulation.permissions, permissions)
  const [resolve, reject] = [vi.fn(), vi.fn()]
  await key.onBeforeLockOrUnlock(resolve, reject)
  expect(reject).toHaveBeenCalledOnce()
  expect(resolve).not.toHaveBeenCalled()
  expect(confirm).toHaveBeenCalledWith(expect.objectContaining({ content }))
  expect(vi.mocked(confirm).mock.lastCall?.[0].title !== undefined).toBe(leadsToSettings)
})

it('opens no second explanation over the first', async () => {
  simulation.bluetooth.isVehicleNear = false
  let close = (_: boolean) => {}
  vi.mocked(confirm).mockImplementationOnce(() => new Promise((answer) => (close = answer)))
  const first = key.checkBluePermission()
  // Lets the permission checks finish, so that the first dialog is open and `close` has been
  // assigned.
  await vi.advanceTimersByTimeAsync(0)
  // The second request neither waits for the open dialog nor opens another; it just reports that
  // there is no link.
  expect(await key.checkBluePermission()).toBe(false)
  expect(confirm).toHaveBeenCalledOnce()

  close(true)
  await first
  // Once the first dialog has been answered, the explanation can be opened again, hence two calls.
  await key.checkBluePermission()
  expect(confirm).toHaveBeenCalledTimes(2)
})

it.each([
  ['', undefined],
  [', also if only the answer was lost', { code: -1, message: 'offline', isUnanswered: true }],
])('leaves the card reader’s switch to the back-end’s task when there is no link%s', async (_, failure) => {
  simulation.bluetooth.isVehicleNear = false
  const task = { taskParamCode: 'REMOTE_NFC_CARD_UID_SWITCH', taskState: 0 }
  request.mockImplementation(async ({ url }) => {
    // The task may have been created although its answer never came, so the list of tasks decides.
    if (failure && url === BaseUrl.sendTask) throw failure
    const isList = url === BaseUrl.queryLastTaskListByTaskParamCode
    const data = isList && [{ ...task, taskParamMap: { [task.taskParamCode]: 0 } }]
    return { code: 200, message: '', data }
  })
  const closing = key.closeNFC()
  // The switch moves at once, before the back-end has answered.
  expect(key.nfcPhysicalSwitchData).toBe(false)
  await closing
  await vi.advanceTimersByTimeAsync(0)
  const sent = request.mock.calls.find(([{ url }]) => url === BaseUrl.sendTask)
  expect(sent?.[0].data).toMatchObject({ terIds: '1', terRemoteControlParam: { controlVal: 0 } })
  // The position that the rider asked for is no longer held, yet the switch still reads off, as
  // the task says.
  expect(key.nfcPhysicalSwitchSetted).toBe(null)
  expect(key.nfcPhysicalSwitchData).toBe(false)
})

it('shows the position that the back-end’s task has set, although the key linked before the task ended', async () => {
  // What the back-end knows, changed further down to play the end of the task.
  const stored = { taskState: 0, position: 1 }
  const code = 'REMOTE_NFC_CARD_UID_SWITCH'
  request.mockImplementation(async ({ url }) => {
    const replies: Record<string, object[]> = {
      [BaseUrl.queryLastTaskListByTaskParamCode]: [
        { taskParamCode: code, taskState: stored.taskState, taskParamMap: { [code]: 0 } },
      ],
      [BaseUrl.getTerParamValList]: [
        { terminalId: '1', paramCodeToValMap: { PHY_NFC_CARD_SWITCH: stored.position } },
      ],
    }
    return { code: 200, message: '', data: replies[url] }
  })
  await key.closeNFC()
  await link()
  // The vehicle reported its reader as on when the key linked, and this value is out of date once
  // the task has switched it off.
  expect(bluetoothState.nfcPhysicalCardState).toBe(true)

  Object.assign(stored, { taskState: 3, position: 0 })
  await useTerminalStore().queryTaskData()
  expect(key.nfcPhysicalSwitchData).toBe(false)
  // The older report over Bluetooth mustn't turn the switch back on later either.
  await vi.advanceTimersByTimeAsync(3000)
  expect(key.nfcPhysicalSwitchData).toBe(false)
})

// A negative number is read as unsigned 32 bits, so -1 gives FFFFFFFF. Text loses its spaces and
// "0x", is put in capitals and cut to eight digits: 04a2b9ff01 becomes 04A2B9FF. Whatever can't be
// read as a UID gives an empty text.
it.each([
  [-1, 'FFFFFFFF'],
  [' 0x04a2b9ff01 ', '04A2B9FF'],
  ['没有', ''],
  [null, ''],
  [NaN, ''],
])('reads the card’s UID %s as "%s"', (uid, text) => {
  expect(formatNfcUid(uid)).toBe(text)
})

it('holds the reader’s switch where it was put last, when it is switched twice in a row', async () => {
  await link()
  void key.closeNFC()
  // The second switch follows 2.5 s after the first, whose outcome mustn't override it.
  await vi.advanceTimersByTimeAsync(2500)
  void key.openNFC()
  await vi.advanceTimersByTimeAsync(500)
  expect(key.nfcPhysicalSwitchData).toBe(true)

  // The next vehicle hasn't told its own position yet.
  vehicle.setCarBaseInfo({ carUuid: 'blue', carVin: 'VIN2', terminalId: '2', tboxId: 'T2' })
  // Null stands for an unknown position; the last vehicle's "on" must not be shown for this one.
  expect(key.nfcPhysicalSwitchData).toBe(null)
})
