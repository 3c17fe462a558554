import { toast } from '@/kit/feedback'
import { usePageTimer } from '@/kit/pages'
import { type LoadedRecord, quickTap } from '@/kit/state'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import { saveAlarmPushes } from './api'
import type { AlarmPush } from './model'

const RELOAD_DELAY_MS = 2000

/** Switches an alarm's push messages at once, and reads the stored state again when the taps have ended. */
export function useAlarmPushes(details: LoadedRecord<CarDetailInfo>) {
  const timer = usePageTimer()
  let cancelReload = () => {}

  return async function switchChange(push: AlarmPush): Promise<void> {
    cancelReload()
    const message = await quickTap({
      key: `alarmPush:${push.prop}`,
      isOn: details.data?.[push.prop] ?? false,
      show: (isOn) => (details.data &&= { ...details.data, [push.prop]: isOn }),
      send: (isOn) => saveAlarmPushes({ ...details.data, [push.prop]: isOn }, push),
    })
    if (message) toast({ text: message, duration: 2000 })
    cancelReload()
    cancelReload = timer.after(RELOAD_DELAY_MS, () => void details.reload())
  }
}
