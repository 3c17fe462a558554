import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { getLastTask } from './api'
import { REMOTE_SETTINGS } from './model'
import { usePendingSettings } from './usePendingSettings'

vi.mock('@/kit/pages/hooks', () => ({ onShow: (run: () => void) => queueMicrotask(run), onHide: () => {} }))
vi.mock('./api')
vi.mock('@/phone/store/vehicle', () => ({ useVehicleStore: () => ({ carBaseInfo: { carVin: 'red' } }) }))

it('follows a change that is sent only after the rider has come back', async () => {
  vi.useFakeTimers()
  const [vibration] = REMOTE_SETTINGS
  let isPending!: ReturnType<typeof usePendingSettings>
  mount({ setup: () => ((isPending = usePendingSettings(() => [vibration], vi.fn())), () => null) })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(isPending(vibration)).toBe(false)

  vi.mocked(getLastTask).mockResolvedValue({ stage: 'waiting', value: '3' })
  bus.emit('settingSent')
  await vi.advanceTimersByTimeAsync(0)
  expect(isPending(vibration)).toBe(true)
})
