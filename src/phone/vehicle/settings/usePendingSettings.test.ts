/*
 * Mounts usePendingSettings for a single setting and checks when it counts as pending. Mocked
 * tasks and vehicle details are changed between steps of fake time, which drive the polling and
 * the repeated reads of the details. An event on the bus takes the part of the page that sends a
 * change.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { useRecord } from '@/kit/state'
import { getCarDetailInfo } from '@/phone/store/api'
import { getLastTask } from './api'
import { REMOTE_SETTINGS } from './model'
import { usePendingSettings } from './usePendingSettings'

// Runs the callback once setup has ended, since no real page is there to be shown.
vi.mock('@/kit/pages/hooks', () => ({ onShow: (run: () => void) => queueMicrotask(run), onHide: () => {} }))
vi.mock('./api')
vi.mock('@/phone/store/api')
vi.mock('@/phone/store/vehicle', () => ({ useVehicleStore: () => ({ carBaseInfo: { carVin: 'red' } }) }))

const [vibration] = REMOTE_SETTINGS

function openSettings() {
  vi.useFakeTimers()
  const details = useRecord(() => getCarDetailInfo())
  let isPending!: ReturnType<typeof usePendingSettings>
  mount({ setup: () => ((isPending = usePendingSettings(() => [vibration], details)), () => null) })
  return { isPending, details }
}

it('follows a change that is sent only after the rider has come back', async () => {
  const { isPending } = openSettings()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(isPending(vibration)).toBe(false)

  vi.mocked(getLastTask).mockResolvedValue({ stage: 'waiting', value: '3' })
  // Nothing was pending and nothing had failed, so polling had no reason to ask; only this event
  // starts a new query.
  bus.emit('settingSent')
  await vi.advanceTimersByTimeAsync(0)
  expect(isPending(vibration)).toBe(true)
})

it('asks again whether a change is under way if the first answer was lost', async () => {
  // The failure leaves no list of pending settings, and polling goes on because of the failure
  // alone.
  vi.mocked(getLastTask)
    .mockRejectedValueOnce({ code: 300, message: '请求失败!' })
    .mockResolvedValue({ stage: 'waiting', value: '3' })
  const { isPending } = openSettings()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(isPending(vibration)).toBe(true)
})

it('shows a new value only when the details have it, which lag behind the task', async () => {
  vi.mocked(getLastTask).mockResolvedValue({ stage: 'waiting', value: '3' })
  const { isPending, details } = openSettings()
  await vi.advanceTimersByTimeAsync(0)

  vi.mocked(getLastTask).mockResolvedValue({ stage: 'executed', value: '3' })
  // The first read still has 0, so the setting stays pending through the two-second wait. The
  // second read has 3, which matches the task's '3', and only then are the details reloaded and
  // the setting dropped from the list.
  vi.mocked(getCarDetailInfo)
    .mockResolvedValueOnce({ carUuid: 'red', vibrateRate: 0 })
    .mockResolvedValue({ carUuid: 'red', vibrateRate: 3 })
  await vi.advanceTimersByTimeAsync(4000)
  expect(isPending(vibration)).toBe(true)
  await vi.advanceTimersByTimeAsync(2000)
  expect([isPending(vibration), details.data?.vibrateRate]).toEqual([false, 3])
})
