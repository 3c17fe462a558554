import { asRecords, type DataRecord } from '@/kit/data'
import { flag, number, recordReader, text } from './record'

/** A row of the rider's vehicle list. */
export type CarBaseInfo = ReturnType<typeof readCarBaseInfo>
export const readCarBaseInfo = recordReader({
  carUuid: text,
  carVin: text,
  /** The telematics terminal: remote tasks and terminal parameters go by it. */
  terminalId: text,
  /** Where the Bluetooth key finds the vehicle. */
  tboxId: text,
  nickName: text,
  carNo: text,
  carModelId: text,
  carModelName: text,
  carModelNameReal: text,
  carAppearanceUrls: (value) => text(Array.isArray(value) ? value[0] : value),
  carAppearanceName: text,
  /** 1: the rider's current vehicle. */
  userCarUseState: number,
  /** End of the connected-car service. */
  webServiceDate: text,
  /** Its date alone, or "". */
  webServiceDateStr: text,
  webServiceEnabled: (value) => value,
})

export type CarDetailInfo = ReturnType<typeof readCarDetailInfo>
export const readCarDetailInfo = recordReader({
  carUuid: text,
  carVin: text,
  terminalId: text,
  tboxId: text,
  carNo: text,
  nickName: text,
  /** Whole days of connected-car service left. */
  webServiceResidue: number,
  webServiceDate: text,
  /** Headlight delay in seconds: 0 (off), 15 or 30. */
  lightTime: number,
  /** Novice mode, 0 or 1; missing means 1. */
  noveiceMode: number,
  /** Sensitivity of the vibration alarm: 0 off, 1 low, 3 medium, 5 high. */
  vibrateRate: number,
  vibrationAlarmPush: flag,
  battervAlarmPush: flag,
  waterHighAlarmPush: flag,
  revHighAlarmPush: flag,
  /** Kilometres to the next maintenance. */
  lfMainMileageTag: number,
  maintainInfos: asRecords,
})

export type CarRealTimeData = ReturnType<typeof readCarRealTimeData>
export const readCarRealTimeData = recordReader({
  carUuid: text,
  carVin: text,
  /** 1: unlocked. */
  openStatusVal: number,
  lgTag: number,
  ltTag: number,
  gpsDataTimeTag: text,
  gpsDataTime: text,
  gpsTimeTag: text,
  gpsTime: text,
  /** 0 to 5. */
  signalIntensityNumTag: number,
  /** Lit bars of the fuel gauge. */
  selfFuelGridNumberStr: number,
  totalGridNumTag: number,
  oilPercentageTag: number,
  batteryVoltageTag: text,
  vehicleVoltageTag: text,
  batVoltageTag: text,
  voltageTag: text,
  carModelName: text,
  relTotalMileageTag: text,
  totalMileage: text,
  subRouteMileage: text,
})

/** What the vehicle's model can do. */
export type CarModalConfig = ReturnType<typeof readCarModalConfig>
export const readCarModalConfig = recordReader({
  modelId: text,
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

/** The last remote task of each parameter: whether it still runs, and the value that it sets. */
export type TaskDataMap = Record<string, { isRun: boolean; val: unknown }>

/** A firmware upgrade of one part of the vehicle. */
export type OtaTask = ReturnType<typeof readOtaTask>
export const readOtaTask = recordReader({
  taskId: text,
  /** 1 waits for the rider; 5, 6 and 7 are final; others are in progress. */
  taskStatus: number,
  partsName: text,
  version: text,
  newVersion: text,
  remark: text,
  failureReason: text,
  expectTimeMin: number,
  retryTimes: number,
  progress: number,
})

/** Upgrades that the rider chose to skip, by `taskId`. */
export type OtaExcludeMap = Record<string, boolean>

const FINAL_TASK_STATES = [5, 6, 7]

/** The upgrades to offer: neither ended nor skipped. */
export function offeredUpgrades(tasks: OtaTask[], skipped: OtaExcludeMap): OtaTask[] {
  return tasks.filter(
    ({ taskId, taskStatus = 0 }) => taskId && !FINAL_TASK_STATES.includes(taskStatus) && !skipped[taskId],
  )
}

export function isServiceExpired({ webServiceResidue }: CarDetailInfo): boolean {
  return webServiceResidue !== undefined && webServiceResidue <= 0
}
