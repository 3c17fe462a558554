import { storeToRefs } from 'pinia'
import { computed, watch } from 'vue'
import { bus } from '@/kit/bus'
import { asNumber } from '@/kit/data'
import {
  type BleTaskRequest,
  bluetoothKeyEngine,
  bluetoothState,
  ERROR_CODE,
  type VehicleRecord,
} from '@/kit/devices'
import { getRealTimeData } from '@/phone/store/api'
import { useLiveDataStore } from '@/phone/store/liveData'
import { POLLING_PERIOD_MS } from '@/phone/store/polling'
import { useTerminalStore } from '@/phone/store/terminal'
import { useVehicleStore } from '@/phone/store/vehicle'
import { useCarInfo } from '@/phone/store/useCarInfo'
import { reportSimulatedChange, sendRemoteTask } from './api'

// The log names the rider's vehicles, and even a guest can open it.
bus.on('USER_LOGIN_OUT', () => (bluetoothState.logs = []))

/** Keeps the key linked to the current vehicle, and the vehicle's records in step with what the key does. */
export function useVehicleLink() {
  const vehicle = useVehicleStore()
  const { carBaseInfo, carModalConfig } = storeToRefs(vehicle)
  const car = useCarInfo()

  /** Which T-box the key may connect to. */
  const blueConnectInfo = computed(() => {
    const { tboxId = '' } = carBaseInfo.value
    const { bluetAutomaticSwitchLock, bluetFindCar } = carModalConfig.value
    const hasKey = bluetAutomaticSwitchLock || bluetFindCar || false
    return { tboxId, usable: !car.isWebServiceExpired && tboxId !== '' && hasKey }
  })

  bluetoothKeyEngine.setTaskSender(sendTask)
  bluetoothKeyEngine.setVehicleRecord(vehicleRecord)
  watch(
    () => (blueConnectInfo.value.usable ? blueConnectInfo.value.tboxId : ''),
    (mac) => {
      const { carVin = '', terminalId = '' } = carBaseInfo.value
      bluetoothKeyEngine.connectTo(mac ? { carVin, terminalId, mac } : undefined)
    },
    // Sync, because a logout closes the page before a queued watcher would run.
    { immediate: true, flush: 'sync' },
  )

  return { blueConnectInfo }
}

async function sendTask({ sendParam, listenerMode }: BleTaskRequest) {
  const showTask = () =>
    useTerminalStore()
      .queryTaskData()
      .catch(() => {})
  await sendRemoteTask(sendParam).catch((reason: unknown) => {
    // Perhaps only the answer was lost, and the command is on its way.
    void showTask()
    throw reason
  })
  await showTask()
  return listenerMode === false ? ERROR_CODE.TSP_SEND_SUCCESS : ERROR_CODE.TSP_LISTENER_SEND_SUCCESS
}

const vehicleRecord: VehicleRecord = {
  /** Never answers from the cache, which may be older than the vehicle's own state. */
  async read(carVin) {
    const terminal = useTerminalStore()
    const [live, params] = await Promise.allSettled([
      getRealTimeData(carVin),
      terminal.getTerParamVal({ maxAgeMs: POLLING_PERIOD_MS }),
    ])
    const openStatus = live.status === 'fulfilled' ? live.value?.openStatusVal : undefined
    const takesCards = asNumber(terminal.terParam.PHY_NFC_CARD_SWITCH, 1) === 1
    return {
      ...(openStatus !== undefined && { isLocked: openStatus !== 1 }),
      ...(params.status === 'fulfilled' && { takesCards }),
    }
  },
  async changed(carVin, change) {
    await reportSimulatedChange(carVin, change)
    await Promise.allSettled([
      useLiveDataStore().getCurrCarRealTimeData(),
      useTerminalStore().getTerParamVal(),
    ])
  },
}
