import { computed, shallowRef, watch } from 'vue'
import { bus } from '@/kit/bus'
import { toast } from '@/kit/feedback'
import { usePageTimer } from '@/kit/pages'
import { inTurn, type LoadedRecord, quickTap } from '@/kit/state'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import { getCarDetailInfo } from '@/phone/store/api'
import { currentVehicleIds, isCurrentVehicle } from '@/phone/store/useVehicleRecord'
import { saveAlarmPushes } from './api'
import type { AlarmPush } from './model'

const RELOAD_DELAY_MS = 2000

/** Switches an alarm's push messages at once, and reads the stored state again when the taps have ended. */
export function useAlarmPushes(details: LoadedRecord<CarDetailInfo>) {
  const timer = usePageTimer()
  /** Held apart from the details, so that a response from before a tap can't take that tap back. */
  const tapped = shallowRef<CarDetailInfo>({})
  const switches = computed<CarDetailInfo>(() => ({ ...details.data, ...tapped.value }))
  /** Whether details that come now were asked for after the last tap. A failed load is repeated by their record. */
  let isUpToDate = false
  let running = 0
  let cancelReload = () => {}

  async function switchChange(push: AlarmPush): Promise<void> {
    const car = currentVehicleIds()
    cancelReload()
    isUpToDate = false
    running++
    const message = await quickTap({
      key: `alarmPush:${car.carVin},${push.prop}`,
      isOn: switches.value[push.prop] ?? false,
      show(isOn) {
        if (isCurrentVehicle(car)) tapped.value = { ...tapped.value, [push.prop]: isOn }
      },
      // All four are sent, and the others may have been switched on another phone, or are still being saved.
      send: (isOn) =>
        inTurn(`alarmPushes:${car.carVin}`, async () => {
          const latest = await getCarDetailInfo(car.carUuid)
          // The back-end may show a save only a moment later.
          const shown = isCurrentVehicle(car) ? tapped.value : {}
          return saveAlarmPushes({ ...latest, ...shown, [push.prop]: isOn }, push)
        }),
      read: async () => (await getCarDetailInfo(car.carUuid))[push.prop],
      fits: () => true,
    })
    running--
    if (message) toast({ text: message, duration: 2000 })
    readLater()
  }

  function readLater(): void {
    cancelReload()
    if (!running) cancelReload = timer.after(RELOAD_DELAY_MS, readAgain)
  }

  function readAgain(): void {
    isUpToDate = true
    void details.reload()
  }

  // The tap may have been made before the rider left this page and opened it again.
  bus.on('alarmPushesSent', readLater)
  watch(
    () => details.data,
    (data) => {
      // Without details, another vehicle's are on their way.
      if (isUpToDate || !data) tapped.value = {}
    },
  )

  return { switches, switchChange }
}
