import { storeToRefs } from 'pinia'
import { computed, watch } from 'vue'
import { asNumber } from '@/kit/data'
import { type BleTaskRequest, bluetoothKeyEngine, ERROR_CODE, type VehicleRecord } from '@/kit/devices'
import { request } from '@/kit/network'
import { WITH_STAND_INS } from '@/kit/standIns'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'
import { BASE_URL } from '@/phone/core/http'
import { useLiveDataStore } from '@/phone/store/liveData'
import { useTerminalStore } from '@/phone/store/terminal'
import { useVehicleStore } from '@/phone/store/vehicle'
import { useCarInfo } from '@/phone/store/useCarInfo'

/** Keeps the key linked to the current vehicle, and the vehicle's records in step with what the key does. */
export function useVehicleLink() {
  const vehicle = useVehicleStore()
  const { carBaseInfo, carModalConfig } = storeToRefs(vehicle)
  const { isWebServiceExpired } = useCarInfo()

  /** Which T-box the key may connect to. */
  const blueConnectInfo = computed(() => {
    const { tboxId = '' } = carBaseInfo.value
    const { bluetAutomaticSwitchLock, bluetFindCar } = carModalConfig.value
    const hasKey = bluetAutomaticSwitchLock || bluetFindCar || false
    return { tboxId, usable: !isWebServiceExpired.value && tboxId !== '' && hasKey }
  })

  bluetoothKeyEngine.setTaskRoad(sendTask)
  bluetoothKeyEngine.setVehicleRecord(vehicleRecord)
  watch(
    () => (blueConnectInfo.value.usable ? blueConnectInfo.value.tboxId : ''),
    (mac) => {
      const { carVin = '', terminalId = '' } = carBaseInfo.value
      bluetoothKeyEngine.connectTo(mac ? { carVin, terminalId, mac } : undefined)
    },
    // A logout closes the page before the next tick.
    { immediate: true, flush: 'sync' },
  )

  return { blueConnectInfo }
}

async function sendTask({ sendParam, listenerMode }: BleTaskRequest) {
  await ask('POST', BaseUrl.sendTask, sendParam)
  await useTerminalStore().queryTaskData()
  return listenerMode === false ? ERROR_CODE.TSP_SEND_SUCCESS : ERROR_CODE.TSP_LISTENER_SEND_SUCCESS
}

const vehicleRecord: VehicleRecord = {
  async read() {
    const liveData = useLiveDataStore()
    const terminal = useTerminalStore()
    // Out of the back-end's reach, what the phone knows already has to do.
    await Promise.allSettled([liveData.getCurrCarRealTimeData(), terminal.getTerParamVal()])
    return {
      isLocked: liveData.carRealTimeData.openStatusVal !== 1,
      takesCards: asNumber(terminal.terParam.PHY_NFC_CARD_SWITCH, 1) === 1,
    }
  },
  /** A real vehicle reports this over its own network; the simulated one has only the phone's. */
  async changed(carVin, change) {
    if (WITH_STAND_INS) {
      await request({
        url: `${BASE_URL.openApi}/sandbox/vehicle`,
        method: 'POST',
        data: { carVin, ...change },
      })
    }
    await useLiveDataStore().getCurrCarRealTimeData()
  },
}
