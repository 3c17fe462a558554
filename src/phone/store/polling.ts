import { defineStore } from 'pinia'
import { shallowRef, watch } from 'vue'
import { whenIdle } from '@/kit/delay'
import { UserUtil } from '@/phone/core/http'
import { useLiveDataStore } from './liveData'
import type { Reuse } from './requests'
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
  /** A vehicle that has stopped reporting may have been unbound, and this phone must not go on opening it. */
  let isInDoubt = false

  const isActive = (): boolean => appShow.value && UserUtil.isLogin()

  /** Polls at once and restarts the period. Failures are ignored: the next pass asks again. */
  function loopGetData(): void {
    beginPass()
    finishPass()
  }

  /** The first pass: the live data is requested at once, and the rest doesn't delay the first screen. */
  async function startPolling(firstScreen: Promise<void>): Promise<void> {
    beginPass()
    await firstScreen
    // That screen may have asked for the parameters itself.
    finishPass({ maxAgeMs: POLLING_PERIOD_MS })
  }

  function beginPass(): void {
    clearTimeout(timer)
    // Sending so many requests takes a while, which no page that is being drawn should wait for.
    timer = setTimeout(() => void whenIdle().then(loopGetData), POLLING_PERIOD_MS)
    if (!isActive()) return
    vehicle.initAppData()
    pollLiveData()
  }

  function finishPass(reuse?: Reuse): void {
    if (!isActive()) return
    pollEquipment(reuse)
    void Promise.allSettled([
      unread.getCurrCarAlarmMsg(),
      unread.getMessageCenterMsg(),
      unread.getFeedbackMsg(),
    ])
    // A lost vehicle list would otherwise stay lost until the rider asks again.
    if (vehicle.lookupStatus === 'failed') vehicle.getCurrCarInfo().catch(() => {})
    else if (isInDoubt) checkBinding().catch(() => {})
    // Pages ask for the tasks only when they are shown, and a widget's action waits for them.
    if (terminal.taskDataFailed) terminal.queryTaskData().catch(() => {})
  }

  async function checkBinding(): Promise<void> {
    await vehicle.dropIfUnbound()
    isInDoubt = false
  }

  function pollLiveData(): void {
    polledCarUuid = vehicle.carBaseInfo.carUuid
    liveData.getCurrCarRealTimeData().catch(() => {})
  }

  function pollEquipment(reuse?: Reuse): void {
    void Promise.allSettled([upgrades.getCurrCarOtaData(), terminal.getTerParamVal(reuse)])
  }

  // A new vehicle doesn't wait for the next pass.
  watch(
    () => vehicle.carBaseInfo.carUuid,
    (carUuid) => {
      if (carUuid === polledCarUuid || !isActive()) return
      pollLiveData()
      pollEquipment()
    },
  )

  watch(
    () => liveData.isUnreachable && liveData.hasLiveData,
    (hasStopped) => (isInDoubt = hasStopped),
  )

  return { appShow, loopGetData, startPolling }
})
