/*
 * Taps alarm switches against a mocked back-end and checks what is sent and shown. The first three
 * tests keep the back-end's state in the variable stored, which reads return and saves replace as
 * a whole, so a switch sent back with an old value shows up in the final comparison. The others
 * script single answers for a change of vehicle and for lost responses. Each composable runs in an
 * effect scope because no component is mounted.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { delay } from '@/kit/delay'
import { toast } from '@/kit/feedback'
import { setNetworkStatus } from '@/kit/network/status'
import { useRecord } from '@/kit/state'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import { getCarDetailInfo } from '@/phone/store/api'
import { saveAlarmPushes } from './api'
import { ALARM_PUSHES } from './model'
import { useAlarmPushes } from './useAlarmPushes'

vi.mock('@/kit/feedback')
vi.mock('./api')
vi.mock('@/phone/store/api')
const vehicle = { carBaseInfo: { carVin: 'red' } }
// vi.mock is hoisted above the constant, but vehicle is read only when the store is used, and by
// then it is set.
vi.mock('@/phone/store/vehicle', () => ({ useVehicleStore: () => vehicle }))

it('sends back neither what a slow response said before the last tap, nor what another phone has changed', async () => {
  vi.useFakeTimers()
  let stored: CarDetailInfo = { vibrationAlarmPush: true, battervAlarmPush: true, waterHighAlarmPush: true }
  vi.mocked(getCarDetailInfo).mockImplementation(async () => stored)
  vi.mocked(saveAlarmPushes).mockImplementation(async (sent) => ((stored = sent), ''))

  await effectScope().run(async () => {
    // The value of stored is taken when a load starts, so the answer a second later knows nothing
    // of taps made in between.
    const details = useRecord(async () => (await Promise.all([stored, delay(1000)]))[0])
    details.data = stored
    const { switchChange } = useAlarmPushes(details)
    const [vibration, battery, water] = ALARM_PUSHES
    await switchChange(vibration)
    // The reload starts at 2000 ms with battery still true and answers at 3000 ms. Battery is
    // tapped at 2500 ms, so that answer is older than the tap and must not clear the tapped
    // values.
    await vi.advanceTimersByTimeAsync(2500)
    await switchChange(battery)
    await vi.advanceTimersByTimeAsync(1000)
    // Stands for a switch turned on from another phone; the read before each save has to pick it
    // up.
    stored = { ...stored, revHighAlarmPush: true }
    await switchChange(water)
  })
  expect(stored).toEqual({
    vibrationAlarmPush: false,
    battervAlarmPush: false,
    waterHighAlarmPush: false,
    revHighAlarmPush: true,
  })
})

it('leaves the switch before as it was tapped, also when the back-end shows a save only a moment later', async () => {
  vi.useFakeTimers()
  let stored: CarDetailInfo = { vibrationAlarmPush: true, battervAlarmPush: true }
  vi.mocked(getCarDetailInfo).mockImplementation(async () => stored)
  vi.mocked(saveAlarmPushes).mockImplementation(async (sent) => {
    // The read for the second tap comes before these 300 ms are over and still has vibration true,
    // so the tapped false must be laid over it.
    setTimeout(() => (stored = sent), 300)
    return ''
  })
  await effectScope().run(async () => {
    const details = useRecord(async () => stored)
    details.data = stored
    const { switchChange } = useAlarmPushes(details)
    for (const push of ALARM_PUSHES.slice(0, 2)) await switchChange(push)
  })
  await vi.advanceTimersByTimeAsync(300)
  expect(stored).toEqual({ vibrationAlarmPush: false, battervAlarmPush: false })
})

it('takes back no switch that is still being saved when the page is opened again and another one is tapped', async () => {
  vi.useFakeTimers()
  let stored: CarDetailInfo = { vibrationAlarmPush: true, battervAlarmPush: true }
  vi.mocked(getCarDetailInfo).mockImplementation(async () => stored)
  vi.mocked(saveAlarmPushes).mockImplementation((sent) => delay(1000).then(() => ((stored = sent), '')))

  // Each round opens the page anew, so the second page knows nothing of the first tap. Battery is
  // tapped at 500 ms while vibration is being saved until 1000 ms. Since saves for one vehicle
  // take turns, the second reads only after that and finds vibration false.
  for (const push of ALARM_PUSHES.slice(0, 2)) {
    const details = useRecord(async () => stored)
    details.data = stored
    effectScope().run(() => void useAlarmPushes(details).switchChange(push))
    await vi.advanceTimersByTimeAsync(500)
  }
  await vi.advanceTimersByTimeAsync(5000)
  expect(stored).toEqual({ vibrationAlarmPush: false, battervAlarmPush: false })
})

it('saves a switch for the vehicle that it was tapped for, also when another one has become current', async () => {
  vi.mocked(saveAlarmPushes).mockResolvedValueOnce('')
  // The other vehicle becomes current during the read that precedes the save. From then on the
  // tapped values are left out, but the save still goes to the vehicle noted at the tap.
  vi.mocked(getCarDetailInfo).mockImplementationOnce(async () => {
    vehicle.carBaseInfo.carVin = 'blue'
    return { terminalId: 'red', battervAlarmPush: true }
  })
  await effectScope().run(async () => {
    const { switchChange } = useAlarmPushes(useRecord(async () => ({})))
    await switchChange(ALARM_PUSHES[0])
  })
  expect(vi.mocked(saveAlarmPushes).mock.lastCall?.[0]).toEqual({
    terminalId: 'red',
    vibrationAlarmPush: true,
    battervAlarmPush: true,
  })
})

it('shows what is stored once it can be read, after a save without an answer', async () => {
  vi.useFakeTimers()
  const lost = { message: 'lost', isUnanswered: true }
  const load = vi.fn<() => Promise<CarDetailInfo>>().mockRejectedValueOnce(lost)
  load.mockResolvedValue({ vibrationAlarmPush: false })
  vi.mocked(saveAlarmPushes).mockRejectedValue(lost)
  // The first answer serves the read before the save, the second the read that should settle the
  // lost save and fails too.
  vi.mocked(getCarDetailInfo).mockResolvedValueOnce({}).mockRejectedValueOnce(lost)

  await effectScope().run(async () => {
    const details = useRecord(load)
    details.data = { vibrationAlarmPush: true }
    const { switches, switchChange } = useAlarmPushes(details)
    await switchChange(ALARM_PUSHES[0])
    await vi.advanceTimersByTimeAsync(2000)
    expect(switches.value).toEqual({ vibrationAlarmPush: true })
    // Being connected again repeats the failed load. It was asked for after the last tap, so its
    // data clears the tapped value and the stored false appears.
    setNetworkStatus({ isConnected: true, networkType: 'wifi' })
    await vi.advanceTimersByTimeAsync(0)
    expect(switches.value).toEqual({ vibrationAlarmPush: false })
  })
})

it('calls a switch that is stored no failure, although the answer was lost', async () => {
  vi.mocked(toast).mockClear()
  vi.mocked(saveAlarmPushes).mockRejectedValue({ message: 'lost', isUnanswered: true })
  // The second read finds battery true, just as the tap wanted it, so the lost answer leaves
  // nothing to report.
  vi.mocked(getCarDetailInfo).mockResolvedValueOnce({}).mockResolvedValueOnce({ battervAlarmPush: true })
  await effectScope().run(async () => {
    const { switches, switchChange } = useAlarmPushes(useRecord(async () => ({})))
    await switchChange(ALARM_PUSHES[1])
    expect(switches.value).toEqual({ battervAlarmPush: true })
  })
  expect(toast).not.toHaveBeenCalled()
})
