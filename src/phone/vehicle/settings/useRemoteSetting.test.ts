/*
 * Mounts useRemoteSetting with details that already hold a light time of 15, and moves fake time
 * past its polls, the rider's confirmation and the reads of the details. Mocked tasks let the
 * tests cross a change with a slow answer, another vehicle or a cancelled question, and check when
 * an executed task becomes confirmed or failed.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { delay } from '@/kit/delay'
import { confirm } from '@/kit/feedback'
import { useRecord } from '@/kit/state'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import { getCarDetailInfo } from '@/phone/store/api'
import { getLastTask, sendSetting } from './api'
import { REMOTE_SETTINGS } from './model'
import { useRemoteSetting } from './useRemoteSetting'

vi.mock('@/kit/pages/hooks', () => ({ onShow: (run: () => void) => queueMicrotask(run), onHide: () => {} }))
vi.mock('@/kit/feedback')
vi.mock('@/phone/store/api')
vi.mock('./api')
/**
 * Reactive, so that replacing carBaseInfo fires the composable's watcher on carVin.
 */
const vehicle = reactive({ carBaseInfo: {} })
vi.mock('@/phone/store/vehicle', () => ({ useVehicleStore: () => vehicle }))

const [, light, novice] = REMOTE_SETTINGS
const car: CarDetailInfo = { carUuid: 'red', terminalId: '7', lightTime: 15, noveiceMode: 0 }

function openPage(setting = light) {
  const details = useRecord(async () => car)
  details.data = car
  let remote!: ReturnType<typeof useRemoteSetting>
  mount({ setup: () => ((remote = useRemoteSetting(setting, details)), () => null) })
  return { details, ...remote }
}

beforeEach(() => {
  vi.useFakeTimers()
  // Components of earlier tests are not unmounted, so their polling timers have to go. Resetting
  // the mocks also drops one-time answers that were left over.
  vi.clearAllTimers()
  vi.resetAllMocks()
  vehicle.carBaseInfo = { carVin: 'red', terminalId: '7' }
})

it('sends what the rider chose, even if an older task arrives while the question is open', async () => {
  // This answer comes at 1000 ms, while the question stays open until 6000 ms. The change has
  // cancelled the query, so its '15' must not replace the '30' that the rider is asked about.
  vi.mocked(getLastTask).mockReturnValueOnce(delay(1000).then(() => ({ stage: 'executed', value: '15' })))
  vi.mocked(confirm).mockReturnValue(delay(6000).then(() => true))
  const { change, setVal } = openPage()
  await vi.advanceTimersByTimeAsync(0)

  const changed = change('30')
  await vi.advanceTimersByTimeAsync(5000)
  expect(setVal.value).toBe('30')
  await vi.advanceTimersByTimeAsync(1000)
  await changed
  expect(sendSetting).toHaveBeenCalledExactlyOnceWith('7', light, '30')
})

it('forgets what was asked, and what was done, when another vehicle becomes current', async () => {
  vi.mocked(getLastTask).mockResolvedValue({ stage: 'executed', value: '15' })
  vi.mocked(confirm).mockImplementation(async () => {
    // The vehicle changes while the question is open. The change noted its vehicle before asking,
    // so nothing is sent, and the watcher empties the confirmed task.
    vehicle.carBaseInfo = { carVin: 'blue', terminalId: '8' }
    return true
  })
  const { change, task } = openPage()
  await vi.advanceTimersByTimeAsync(0)
  expect(task.value?.stage).toBe('confirmed')
  await change('30')
  expect(sendSetting).not.toHaveBeenCalled()
  expect(task.value).toBeUndefined()
})

it('goes back to the last task when the question is cancelled', async () => {
  vi.mocked(getLastTask).mockResolvedValue({ stage: 'waiting', value: '0' })
  vi.mocked(confirm).mockResolvedValue(false)
  const { change, setVal } = openPage()
  await vi.advanceTimersByTimeAsync(0)
  await change('30')
  expect(setVal.value).toBe('0')
  expect(sendSetting).not.toHaveBeenCalled()
})

it.each([
  ['the third read shows the value', light, '30', { lightTime: 30 }, 'confirmed', 3],
  ['no read shows it', light, '30', { lightTime: 15 }, 'failed', 5],
  ['a missing novice mode means on', novice, '1', { noveiceMode: undefined }, 'confirmed', 3],
])('checks an executed task against the details: %s', async (_, setting, value, later, stage, reads) => {
  vi.mocked(getLastTask).mockResolvedValue({ stage: 'executed', value })
  vi.mocked(getCarDetailInfo)
    .mockResolvedValueOnce(car)
    .mockRejectedValueOnce(new Error('lost'))
    .mockResolvedValue({ ...car, ...later })
  const { task, details } = openPage(setting)
  // Reads come at 0, 2000 and 4000 ms. By 3000 ms the first has shown the old value and the second
  // has failed, so there is no verdict yet. Without a match the fifth read, at 8000 ms, is the
  // last.
  await vi.advanceTimersByTimeAsync(3000)
  expect([task.value?.stage, details.data]).toEqual(['executed', car])

  await vi.advanceTimersByTimeAsync(30_000)
  expect([task.value?.stage, details.data]).toEqual([stage, { ...car, ...later }])
  expect(getCarDetailInfo).toHaveBeenCalledTimes(reads)
  expect(getLastTask).toHaveBeenCalledOnce()
})
