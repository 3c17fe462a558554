import { clamp } from '@/kit/clamp'
import { asFlag, asText } from '@/kit/data'
import { files } from '@/kit/files'
import {
  type CarBaseInfo,
  type CarDetailInfo,
  type CarModalConfig,
  type CarRealTimeData,
  firstPicture,
} from '../vehicleRecords'

export const WIDGET_STATE = {
  READY: 'READY',
  SYNCING: 'SYNCING',
  NO_LOGIN: 'NO_LOGIN',
  NO_CAR: 'NO_CAR',
} as const
export type WidgetState = keyof typeof WIDGET_STATE

/** What the home-screen widget shows; without a vehicle it holds only `state`. */
export interface CarWidgetSnapshot {
  state: WidgetState
  refreshing?: boolean
  reauthRequired?: boolean
  hasVehicleData?: boolean
  carVin?: string
  nickname?: string
  carModelName?: string
  imageUrl?: string
  imageLocalPath?: string
  locked?: boolean
  /** 0 to 100, or "". */
  oilPercentage?: string
  oilGridNum?: string
  oilGridTotal?: string
  signalIntensity?: string
  batteryVoltage?: string
  gpsDataTimeTag?: string
  carAddress?: string
  serviceExpired?: boolean
  webServiceExpired?: boolean
  unlockEnabled?: boolean
  unlock4gEnabled?: boolean
  flashLightAndHonkEnabled?: boolean
  projectionNavigationEnabled?: boolean
  openFuelTankEnabled?: boolean
  openSeatCushionEnabled?: boolean
  remoteUnlockEnabled?: boolean
  bluetFindCarEnabled?: boolean
  locationEnabled?: boolean
  bluetoothSwitchOn?: boolean
  bluetoothConnected?: boolean
  snapshotUpdatedAt?: number
}

/** Values that the vehicle's records don't hold, or that override them. */
export interface SnapshotOptions {
  state?: WidgetState
  refreshing?: boolean
  reauthRequired?: boolean
  locked?: boolean
  carAddress?: string
  webServiceExpired?: boolean
  bluetoothSwitchOn?: boolean
  bluetoothConnected?: boolean
  imageUrl?: string
  imageLocalPath?: string
  currentCarImgNative?: string
  defaultCarImg?: string
  nickname?: string
  oilGridNum?: number
  oilGridTotal?: number
  batteryVoltage?: string
  gpsDataTimeTag?: string
}

export function buildCurrentCarWidgetSnapshot(source: {
  baseInfo: CarBaseInfo
  realData: CarRealTimeData
  detailInfo?: CarDetailInfo
  modelConfig: CarModalConfig
  options: SnapshotOptions
}): CarWidgetSnapshot {
  const { baseInfo, realData, modelConfig, options } = source
  const carModelName = realData.carModelName || baseInfo.carModelName || ''
  const shown = {
    carVin: baseInfo.carVin ?? '',
    nickname: options.nickname?.trim() || baseInfo.nickName || carModelName,
    carModelName,
    imageUrl:
      firstPicture(options.imageUrl) ||
      firstPicture(baseInfo.carAppearanceUrls) ||
      firstPicture(options.defaultCarImg),
    carAddress: options.carAddress ?? '',
  }
  const isExpired = options.webServiceExpired ?? false
  return {
    state: options.state ?? 'READY',
    refreshing: options.refreshing ?? false,
    reauthRequired: options.reauthRequired ?? false,
    hasVehicleData: Object.values(shown).some(Boolean),
    ...shown,
    imageLocalPath: localPicture(options.imageLocalPath) || localPicture(options.currentCarImgNative),
    locked: options.locked,
    ...fuel(realData, options),
    signalIntensity: asText(realData.signalIntensityNumTag),
    batteryVoltage:
      options.batteryVoltage ??
      firstKnown(
        realData.batteryVoltageTag,
        realData.vehicleVoltageTag,
        realData.batVoltageTag,
        realData.voltageTag,
      ),
    gpsDataTimeTag:
      options.gpsDataTimeTag ||
      firstKnown(realData.gpsDataTimeTag, realData.gpsDataTime, realData.gpsTimeTag, realData.gpsTime),
    serviceExpired: isExpired,
    webServiceExpired: isExpired,
    unlockEnabled: asFlag(modelConfig.bluetAutomaticSwitchLock),
    unlock4gEnabled: asFlag(modelConfig.unlock4g),
    flashLightAndHonkEnabled: asFlag(modelConfig.flashLightAndHonk),
    projectionNavigationEnabled: asFlag(modelConfig.projectionNavigation),
    openFuelTankEnabled: asFlag(modelConfig.openFuelTank),
    openSeatCushionEnabled: asFlag(modelConfig.openSeatCushion),
    remoteUnlockEnabled: asFlag(modelConfig.remoteSwitchLock),
    bluetFindCarEnabled: asFlag(modelConfig.bluetFindCar),
    locationEnabled: asFlag(modelConfig.bluetFindCar),
    bluetoothSwitchOn: options.bluetoothSwitchOn ?? false,
    bluetoothConnected: options.bluetoothConnected ?? false,
  }
}

const NOTHING = ['', 'null', 'undefined', '--']

function firstKnown(...texts: (string | undefined)[]): string {
  return texts.find((text) => text !== undefined && !NOTHING.includes(text)) ?? ''
}

const LOCAL_PATH = /^(file:\/\/|\/|_doc|_www|_downloads)/

function localPicture(path?: string): string {
  const picture = firstPicture(path)
  if (!picture || /^https?:\/\//.test(picture)) return ''
  const file = files.absolutePath(picture) || picture
  return LOCAL_PATH.test(file) ? file : ''
}

function fuel(realData: CarRealTimeData, options: SnapshotOptions) {
  const { oilPercentageTag, selfFuelGridNumberStr = 0, totalGridNumTag = 6 } = realData
  const percentage = oilPercentageTag && clamp(Math.round(oilPercentageTag), 0, 100)
  const total = options.oilGridNum === undefined ? undefined : options.oilGridTotal
  return {
    oilPercentage: asText(percentage),
    oilGridNum: String(options.oilGridNum ?? Math.trunc(selfFuelGridNumberStr)),
    oilGridTotal: String(total ?? Math.trunc(totalGridNumTag)),
  }
}
