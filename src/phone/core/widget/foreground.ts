import { UserUtil } from '../http'
import {
  type CarBaseInfo,
  type CarDetailInfo,
  type CarModalConfig,
  type CarRealTimeData,
  isServiceExpired,
} from '../vehicleRecords'
import { lastSnapshot, updateCurrentCarWidget, updateCurrentCarWidgetDefault } from './bridge'
import { buildCurrentCarWidgetSnapshot } from './snapshot'

/** The current vehicle as the stores hold it. */
export interface WidgetVehicle {
  /** True only when the back-end has confirmed it, not when the vehicle failed to load. */
  hasNoVehicle: boolean
  carBaseInfo: CarBaseInfo
  carRealTimeData: CarRealTimeData
  carDetailInfo: CarDetailInfo
  carModalConfig: CarModalConfig
  currentCarImg: string
  currentCarImgNative: string
  defaultCarImg: string
}

/** Brings the widget up to date when the app comes to the front, on whatever page. */
export function syncWidgetOnAppForeground(vehicle: WidgetVehicle): void {
  if (!UserUtil.isLogin()) return updateCurrentCarWidgetDefault('NO_LOGIN')
  if (vehicle.hasNoVehicle) return updateCurrentCarWidgetDefault('NO_CAR')
  if (!vehicle.carBaseInfo.carVin) return

  const { carBaseInfo, carRealTimeData, carDetailInfo, carModalConfig } = vehicle
  const shown = lastSnapshot()
  const last = shown?.carVin === carBaseInfo.carVin ? shown : undefined
  const snapshot = buildCurrentCarWidgetSnapshot({
    baseInfo: carBaseInfo,
    realData: carRealTimeData,
    modelConfig: carModalConfig,
    options: {
      webServiceExpired: isServiceExpired(carDetailInfo),
      nickname:
        carBaseInfo.nickName || carRealTimeData.carModelName || carBaseInfo.carModelName || last?.nickname,
      imageUrl: carBaseInfo.carAppearanceUrls || vehicle.currentCarImg || last?.imageUrl,
      imageLocalPath: vehicle.currentCarImgNative,
      defaultCarImg: vehicle.defaultCarImg,
      gpsDataTimeTag: carRealTimeData.gpsDataTimeTag || last?.gpsDataTimeTag,
      // Only the vehicle's own page knows these.
      locked: last?.locked,
      carAddress: last?.carAddress,
      bluetoothSwitchOn: last?.bluetoothSwitchOn,
      bluetoothConnected: last?.bluetoothConnected,
    },
  })
  updateCurrentCarWidget(snapshot, { force: true })
}
