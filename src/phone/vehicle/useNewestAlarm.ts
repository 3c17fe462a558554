import { computed, reactive, watch } from 'vue'
import { usePolling } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { POLLING_PERIOD_MS } from '@/phone/store/polling'
import { useUnreadStore } from '@/phone/store/unread'
import { useVehicleStore } from '@/phone/store/vehicle'
import { getNewestAlarm } from './api'

const NO_ALARM = { alarmName: '', nickName: '', carModelName: '' }

const nameOf = ({ nickName, carModelName }: { nickName?: string; carModelName?: string }): string =>
  nickName || carModelName || ''

/** The name of the newest alarm while there are unread ones. */
export function useNewestAlarm() {
  const unread = useUnreadStore()
  const vehicle = useVehicleStore()
  const newest = useRecord(async () => (unread.messageNum > 0 ? getNewestAlarm() : NO_ALARM), { quiet: true })

  // The alarm carries its vehicle's name, which the rider may have changed since.
  watch([() => unread.messageNum, () => nameOf(vehicle.carBaseInfo)], newest.reload, { immediate: true })
  // Otherwise a lost request would hide the alarm until the next one.
  usePolling(POLLING_PERIOD_MS, () => newest.failure !== undefined && newest.reload())

  /** The vehicle that raised it, or "" for the current one. */
  const otherVehicle = computed(() => {
    const name = newest.data ? nameOf(newest.data) : ''
    return name === nameOf(vehicle.carBaseInfo) ? '' : name
  })

  return reactive({ firstAlarmName: computed(() => newest.data?.alarmName ?? null), otherVehicle })
}
