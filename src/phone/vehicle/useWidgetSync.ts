import { storeToRefs } from 'pinia'
import { type Ref, watch } from 'vue'
import { bluetoothState } from '@/kit/devices'
import { usePageTimer } from '@/kit/pages'
import { UserUtil } from '@/phone/core/http'
import {
  buildCurrentCarWidgetSnapshot,
  updateCurrentCarWidget,
  updateCurrentCarWidgetDefault,
  WIDGET_STATE,
} from '@/phone/core/widget'
import type { LockState } from '@/phone/key'
import { useLiveDataStore } from '@/phone/store/liveData'
import { usePicturesStore } from '@/phone/store/pictures'
import { useVehicleStore } from '@/phone/store/vehicle'
import { useCarInfo } from '@/phone/store/useCarInfo'

/** Changes that come together make one snapshot. */
const PAUSE = 300

/** Keeps the home screen's widget in step with what the tab shows. */
export function useWidgetSync(shown: { lockState: Ref<LockState>; carAddress: Ref<string> }) {
  const liveData = useLiveDataStore()
  const pictures = usePicturesStore()
  const vehicle = useVehicleStore()
  const { carBaseInfo, carDetailInfo, carModalConfig } = storeToRefs(vehicle)
  const { carRealTimeData } = storeToRefs(liveData)
  const { carName, carOil, isWebServiceExpired } = useCarInfo()
  const timer = usePageTimer()
  let cancel = () => {}
  let isForced = false

  function syncCurrentWidget(force = false): void {
    if (!UserUtil.isLogin()) return updateCurrentCarWidgetDefault(WIDGET_STATE.NO_LOGIN)
    if (!carBaseInfo.value.carVin) return updateCurrentCarWidgetDefault(WIDGET_STATE.NO_CAR)
    const snapshot = buildCurrentCarWidgetSnapshot({
      baseInfo: carBaseInfo.value,
      realData: carRealTimeData.value,
      detailInfo: carDetailInfo.value,
      modelConfig: carModalConfig.value,
      options: {
        state: WIDGET_STATE.READY,
        locked: shown.lockState.value === 'locked',
        carAddress: shown.carAddress.value,
        webServiceExpired: isWebServiceExpired.value,
        bluetoothSwitchOn: bluetoothState.btSwitchOn,
        bluetoothConnected: bluetoothState.connectedState,
        imageUrl: carBaseInfo.value.carAppearanceUrls || pictures.currentCarImg,
        imageLocalPath: pictures.currentCarImgNative,
        defaultCarImg: pictures.defaultCarImg,
        oilGridNum: carOil.value.val,
        oilGridTotal: carOil.value.max,
        batteryVoltage: carRealTimeData.value.batteryVoltageTag,
        nickname: carName.value,
        gpsDataTimeTag: carRealTimeData.value.gpsDataTimeTag,
      },
    })
    updateCurrentCarWidget(snapshot, { force })
  }

  function scheduleSyncWidget(force = false): void {
    isForced ||= force
    cancel()
    cancel = timer.after(PAUSE, () => {
      syncCurrentWidget(isForced)
      isForced = false
    })
  }

  watch(
    [
      carBaseInfo,
      carRealTimeData,
      carDetailInfo,
      carModalConfig,
      shown.lockState,
      shown.carAddress,
      () => pictures.currentCarImgNative,
      () => [bluetoothState.btSwitchOn, bluetoothState.connectedState].join(),
    ],
    () => scheduleSyncWidget(),
  )

  return { syncCurrentWidget, scheduleSyncWidget }
}
