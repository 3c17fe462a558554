import { asRecords, asText, type DataRecord, parseJson } from '@/kit/data'
import { flag, optionalNumber, optionalText, partialRecord, texts } from '@/kit/fields'

const NO_PICTURE = ['', 'null', 'undefined']

/** Pictures come as one URL, as several with commas between them, or as a list, which may be JSON text. */
export function firstPicture(value: unknown): string {
  const given = asText(value).trim()
  const list = given.startsWith('[') ? parseJson(given) : value
  // A URL may contain commas itself.
  const pictures = Array.isArray(list) ? texts(list) : given.split(/,(?=\s*https?:)/)
  return pictures.map((picture) => picture.trim()).find((picture) => !NO_PICTURE.includes(picture)) ?? ''
}

/** A row of the rider's vehicle list. */
export type CarBaseInfo = ReturnType<typeof readCarBaseInfo>
export const readCarBaseInfo = partialRecord({
  carUuid: optionalText,
  carVin: optionalText,
  /** The telematics terminal, which remote tasks and terminal parameters are addressed to. */
  terminalId: optionalText,
  /** The T-box that the Bluetooth key connects to. */
  tboxId: optionalText,
  nickName: optionalText,
  carNo: optionalText,
  carModelId: optionalText,
  carModelName: optionalText,
  carModelNameReal: optionalText,
  carAppearanceUrls: firstPicture,
  carAppearanceName: optionalText,
  /** 1: the rider's current vehicle. */
  userCarUseState: optionalNumber,
  /** End of the connected-car service. */
  webServiceDate: optionalText,
  /** The date part of `webServiceDate`, or "". */
  webServiceDateStr: optionalText,
  webServiceEnabled: (value) => value,
})

export type CarDetailInfo = ReturnType<typeof readCarDetailInfo>
export const readCarDetailInfo = partialRecord({
  carUuid: optionalText,
  carVin: optionalText,
  terminalId: optionalText,
  tboxId: optionalText,
  carNo: optionalText,
  nickName: optionalText,
  /** Whole days of connected-car service left. */
  webServiceResidue: optionalNumber,
  webServiceDate: optionalText,
  /** Headlight delay in seconds: 0 (off), 15 or 30. */
  lightTime: optionalNumber,
  /** Novice mode, 0 or 1; missing means 1. */
  noveiceMode: optionalNumber,
  /** Sensitivity of the vibration alarm: 0 off, 1 low, 3 medium, 5 high. */
  vibrateRate: optionalNumber,
  vibrationAlarmPush: flag,
  battervAlarmPush: flag,
  waterHighAlarmPush: flag,
  revHighAlarmPush: flag,
  /** Kilometres to the next maintenance. */
  lfMainMileageTag: optionalNumber,
  /** Litres per 100 km. */
  oilMileage100Tag: optionalText,
  maintainInfos: asRecords,
})

/** Terminals send the text "null" for a value that they don't have. */
const reportedText = (value: unknown) => (value === 'null' ? undefined : optionalText(value))

const MAX_GAUGE_BARS = 12

/** A terminal without a reading sends a marker such as 65535. */
function gaugeSize(value: unknown): number | undefined {
  const bars = optionalNumber(value) ?? 0
  return bars >= 1 && bars <= MAX_GAUGE_BARS ? bars : undefined
}

export type CarRealTimeData = ReturnType<typeof readCarRealTimeData>
export const readCarRealTimeData = partialRecord({
  carUuid: reportedText,
  carVin: reportedText,
  /** 1: unlocked. */
  openStatusVal: optionalNumber,
  lgTag: optionalNumber,
  ltTag: optionalNumber,
  gpsDataTimeTag: reportedText,
  gpsDataTime: reportedText,
  gpsTimeTag: reportedText,
  gpsTime: reportedText,
  /** 0 to 5. */
  signalIntensityNumTag: optionalNumber,
  /** Lit bars of the fuel gauge. */
  selfFuelGridNumberStr: optionalNumber,
  totalGridNumTag: gaugeSize,
  oilPercentageTag: optionalNumber,
  batteryVoltageTag: reportedText,
  vehicleVoltageTag: reportedText,
  batVoltageTag: reportedText,
  voltageTag: reportedText,
  carModelName: reportedText,
  relTotalMileageTag: reportedText,
  totalMileage: reportedText,
  subRouteMileage: reportedText,
})

/** What the vehicle's model can do. */
export type CarModalConfig = ReturnType<typeof readCarModalConfig>
export const readCarModalConfig = partialRecord({
  modelId: optionalText,
  /** Locking and unlocking with the Bluetooth key. */
  bluetAutomaticSwitchLock: flag,
  bluetFindCar: flag,
  /** Locking and unlocking over the mobile network. */
  unlock4g: flag,
  flashLightAndHonk: flag,
  projectionNavigation: flag,
  remoteSwitchLock: flag,
  openFuelTank: flag,
  openSeatCushion: flag,
  remoteLight: flag,
  noviceMode: flag,
  ejectionTime: flag,
  maxDipAngle: flag,
  maxBreakpressure: flag,
  avgOilCost: flag,
  remainingMaintenanceMileage: flag,
})

/** Terminal parameters by code, as text or number. */
export type TerParamMap = DataRecord

/** The last remote task of each parameter: how it stands, and the value that it sets. */
export type TaskDataMap = Record<string, { isRun: boolean; hasFailed: boolean; val: unknown }>

/** A firmware upgrade of one part of the vehicle. */
export type OtaTask = ReturnType<typeof readOtaTask>
export const readOtaTask = partialRecord({
  taskId: optionalText,
  /** 1 waits for the rider; 5, 6 and 7 are final; others are in progress. */
  taskStatus: optionalNumber,
  partsName: optionalText,
  version: optionalText,
  newVersion: optionalText,
  remark: optionalText,
  failureReason: optionalText,
  expectTimeMin: optionalNumber,
  retryTimes: optionalNumber,
  progress: optionalNumber,
})

/** Upgrades that the rider chose to skip, by `taskId`. */
export type OtaExcludeMap = Record<string, boolean>

const FINAL_TASK_STATES = [5, 6, 7]

export function isNewUpgrade({ taskId, taskStatus = 0 }: OtaTask): boolean {
  return Boolean(taskId) && !FINAL_TASK_STATES.includes(taskStatus)
}

/** The upgrades to offer: neither finished nor skipped. */
export function offeredUpgrades(tasks: OtaTask[], skipped: OtaExcludeMap): OtaTask[] {
  return tasks.filter((task) => isNewUpgrade(task) && !skipped[task.taskId ?? ''])
}

export function isServiceExpired({ webServiceResidue }: CarDetailInfo): boolean {
  return webServiceResidue !== undefined && webServiceResidue <= 0
}
