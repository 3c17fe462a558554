/*
 * Builds a snapshot of the vehicle from the stores and hands it to the home screen's widget. A
 * change in any watched source schedules a sync, and changes that come close together are merged
 * into one. The caller supplies the lock state and the address as getters, so they are read when
 * the sync runs, not when it is scheduled.
 */
import { storeToRefs } from 'pinia'
import { watch } from 'vue'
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
import { isLocked } from './model'

const SYNC_DEBOUNCE_MS = 300

/** Keeps the home screen's widget in step with what the tab shows. */
export function useWidgetSync(shown: { lockState: () => LockState; carAddress: () => string }) {
  const liveData = useLiveDataStore()
  const pictures = usePicturesStore()
  const vehicle = useVehicleStore()
  const { carBaseInfo, carDetailInfo, carModalConfig } = storeToRefs(vehicle)
  const { carRealTimeData } = storeToRefs(liveData)
  const car = useCarInfo()
  const timer = usePageTimer()
  let cancel = () => {}
  let isForced = false

  function syncCurrentWidget(force = false): void {
    if (!UserUtil.isLogin()) return updateCurrentCarWidgetDefault(WIDGET_STATE.NO_LOGIN)
    if (!carBaseInfo.value.carVin) {
      // Until the lookup has loaded, a lacking carVin doesn't prove that there is no vehicle, so
      // the widget keeps what it shows.
      if (vehicle.lookupStatus === 'loaded') updateCurrentCarWidgetDefault(WIDGET_STATE.NO_CAR)
      return
    }
    // If neither the live data nor Bluetooth tells the lock's state, the snapshot gets undefined
    // instead of a false 'unlocked'.
    const isLockKnown =
      car.isWebServiceExpired || isLocked(carRealTimeData.value, bluetoothState) !== undefined
    const snapshot = buildCurrentCarWidgetSnapshot({
      baseInfo: carBaseInfo.value,
      realData: carRealTimeData.value,
      detailInfo: carDetailInfo.value,
      modelConfig: carModalConfig.value,
      options: {
        state: WIDGET_STATE.READY,
        locked: isLockKnown ? shown.lockState() === 'locked' : undefined,
        carAddress: shown.carAddress(),
        webServiceExpired: car.isWebServiceExpired,
        bluetoothSwitchOn: bluetoothState.btSwitchOn,
        bluetoothConnected: bluetoothState.connectedState,
        imageUrl: carBaseInfo.value.carAppearanceUrls || pictures.currentCarImg,
        imageLocalPath: pictures.currentCarImgNative,
        defaultCarImg: pictures.defaultCarImg,
        oilGridNum: car.carOil.val,
        oilGridTotal: car.carOil.max,
        batteryVoltage: carRealTimeData.value.batteryVoltageTag,
        nickname: car.carName,
        gpsDataTimeTag: carRealTimeData.value.gpsDataTimeTag,
      },
    })
    updateCurrentCarWidget(snapshot, { force })
  }

  function scheduleSyncWidget({ force = false } = {}): void {
    // A forced request survives being merged: forced at 0 ms and followed by a plain change at 100
    // ms, the sync runs at 400 ms and is still forced.
    isForced ||= force
    cancel()
    cancel = timer.after(SYNC_DEBOUNCE_MS, () => {
      syncCurrentWidget(isForced)
      // Reset only after the sync has used it, so that the next plain change isn't forced.
      isForced = false
    })
  }

  // The two Bluetooth flags are joined into a string because a new array would differ on each
  // evaluation. The callback drops the watcher's arguments, which would otherwise be taken for
  // options.
  watch(
    [
      carBaseInfo,
      carRealTimeData,
      carDetailInfo,
      carModalConfig,
      () => vehicle.lookupStatus,
      () => bluetoothState.vehicleLockStatus,
      shown.lockState,
      shown.carAddress,
      () => pictures.currentCarImgNative,
      () => [bluetoothState.btSwitchOn, bluetoothState.connectedState].join(),
    ],
    () => scheduleSyncWidget(),
  )

  return { syncCurrentWidget, scheduleSyncWidget }
}
