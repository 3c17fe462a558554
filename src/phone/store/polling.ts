import { defineStore } from 'pinia'
import { shallowRef, watch } from 'vue'
import { UserUtil } from '@/phone/core/http'
import { useLiveDataStore } from './liveData'
import { useTerminalStore } from './terminal'
import { useUnreadStore } from './unread'
import { useUpgradesStore } from './upgrades'
import { useVehicleStore } from './vehicle'

export const POLLING_PERIOD_MS = 3000

/** Keeps the other stores up to date while the app is in the foreground. */
export const usePollingStore = defineStore('polling', () => {
  const vehicle = useVehicleStore()
  const liveData = useLiveDataStore()
  const terminal = useTerminalStore()
  const unread = useUnreadStore()
  const upgrades = useUpgradesStore()

  const appShow = shallowRef(!document.hidden)
  let timer: ReturnType<typeof setTimeout> | undefined
  let polledCarUuid: string | undefined

  /** Polls at once and restarts the period. Failures are ignored: the next pass asks again. */
  function loopGetData(): void {
    clearTimeout(timer)
    timer = setTimeout(loopGetData, POLLING_PERIOD_MS)
    if (!appShow.value || !UserUtil.isLogin()) return
    vehicle.initAppData()
    pollVehicle()
    void Promise.allSettled([
      unread.getCurrCarAlarmMsg(),
      unread.getMessageCenterMsg(),
      unread.getFeedbackMsg(),
    ])
    // A lost vehicle list would otherwise stay lost until the rider asks again.
    if (vehicle.lookupStatus === 'failed') vehicle.getCurrCarInfo().catch(() => {})
  }

  function pollVehicle(): void {
    polledCarUuid = vehicle.carBaseInfo.carUuid
    void Promise.allSettled([
      liveData.getCurrCarRealTimeData(),
      upgrades.getCurrCarOtaData(),
      terminal.getTerParamVal(),
    ])
  }

  // A new vehicle doesn't wait for the next pass.
  watch(
    () => vehicle.carBaseInfo.carUuid,
    (carUuid) => {
      if (carUuid !== polledCarUuid) pollVehicle()
    },
  )

  return { appShow, loopGetData }
})
