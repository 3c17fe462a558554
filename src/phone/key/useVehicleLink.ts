import { storeToRefs } from 'pinia'
import { computed, watch } from 'vue'
import { asNumber } from '@/kit/data'
import { type BleTaskRequest, bluetoothKeyEngine, ERROR_CODE, type VehicleRecord } from '@/kit/devices'
import { request } from '@/kit/network'
import { WITH_STAND_INS } from '@/kit/standIns'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'
import { BASE_URL } from '@/phone/core/http'
import { useHome } from '@/phone/store/home'
import { useCarInfo } from '@/phone/store/useCarInfo'

/** Keeps the key linked to the current vehicle, and the vehicle's records in step with what the key does. */
export function useVehicleLink() {
  const home = useHome()
  const { carBaseInfo, carModalConfig } = storeToRefs(home)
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
  await useHome().queryTaskData()
  return listenerMode === false ? ERROR_CODE.TSP_SEND_SUCCESS : ERROR_CODE.TSP_LISTENER_SEND_SUCCESS
}

const vehicleRecord: VehicleRecord = {
  async read() {
    const home = useHome()
    // Out of the back-end's reach, what the phone knows already has to do.
    await Promise.allSettled([home.getCurrCarRealTimeData(), home.getTerParamVal()])
    return {
      isLocked: home.carRealTimeData.openStatusVal !== 1,
      takesCards: asNumber(home.terParam.PHY_NFC_CARD_SWITCH, 1) === 1,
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
    await useHome().getCurrCarRealTimeData()
  },
}
