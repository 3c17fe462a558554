import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { delay } from '@/kit/delay'
import { useRecord } from '@/kit/state'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import { saveAlarmPushes } from './api'
import { ALARM_PUSHES } from './model'
import { useAlarmPushes } from './useAlarmPushes'

vi.mock('@/kit/feedback')
vi.mock('./api')

it('doesn’t send back what a slow response said before the last tap', async () => {
  vi.useFakeTimers()
  let stored: CarDetailInfo = { vibrationAlarmPush: true, battervAlarmPush: true, waterHighAlarmPush: true }
  vi.mocked(saveAlarmPushes).mockImplementation(async (sent) => ((stored = sent), ''))

  await effectScope().run(async () => {
    const details = useRecord(async () => (await Promise.all([stored, delay(1000)]))[0])
    details.data = stored
    const { switchChange } = useAlarmPushes(details)
    const [vibration, battery, water] = ALARM_PUSHES
    await switchChange(vibration)
    await vi.advanceTimersByTimeAsync(2500)
    await switchChange(battery)
    await vi.advanceTimersByTimeAsync(1000)
    await switchChange(water)
  })
  expect(stored).toEqual({ vibrationAlarmPush: false, battervAlarmPush: false, waterHighAlarmPush: false })
})
