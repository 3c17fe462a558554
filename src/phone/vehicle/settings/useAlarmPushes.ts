import { computed, shallowRef } from 'vue'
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
  /** Held apart from the details, so that a response from before a tap can't take that tap back. */
  const tapped = shallowRef<CarDetailInfo>({})
  const switches = computed<CarDetailInfo>(() => ({ ...details.data, ...tapped.value }))
  let cancelReload = () => {}

  async function switchChange(push: AlarmPush): Promise<void> {
    cancelReload()
    const message = await quickTap({
      key: `alarmPush:${push.prop}`,
      isOn: switches.value[push.prop] ?? false,
      show: (isOn) => (tapped.value = { ...tapped.value, [push.prop]: isOn }),
      send: (isOn) => saveAlarmPushes({ ...switches.value, [push.prop]: isOn }, push),
    })
    if (message) toast({ text: message, duration: 2000 })
    cancelReload()
    cancelReload = timer.after(RELOAD_DELAY_MS, () => void showStored())
  }

  async function showStored(): Promise<void> {
    const before = tapped.value
    if ((await details.reload()) && tapped.value === before) tapped.value = {}
  }

  return { switches, switchChange }
}
