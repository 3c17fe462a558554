/*
 * Wraps the back-end calls for the rider's vehicles, their tasks and parameters, and the unread
 * counts. Requests go out through `requestQuietly`; the replies are then shaped by `pageOf`,
 * `rowsOf` or `dataOf` with a reader, or unpacked by hand where the payload has no reader. The
 * vehicle lookups all build on `getCars`, which adds the rider's id. Nothing is cached here.
 */
import { asRecord, asRecords, asText, type DataRecord } from '@/kit/data'
import { optionalNumber } from '@/kit/fields'
import type { PageOfRows } from '@/kit/lists'
import { settle } from '@/kit/state'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { BaseUrl } from '@/phone/core/baseUrl'
import { dataOf, pageOf, rowsOf, UserUtil } from '@/phone/core/http'
import {
  type CarBaseInfo,
  type CarDetailInfo,
  type CarModalConfig,
  type CarRealTimeData,
  type OtaTask,
  readCarBaseInfo,
  readCarDetailInfo,
  readCarModalConfig,
  readCarRealTimeData,
  readOtaTask,
  type TaskDataMap,
  type TerParamMap,
} from '@/phone/core/vehicleRecords'

interface CarQuery {
  pageNum: number
  pageSize: number
  /** Only the vehicle that is marked as current. */
  userCarUseState?: 1
}

/** The rider's own vehicles. */
export function getCars(query: CarQuery): Promise<PageOfRows<CarBaseInfo>> {
  // The id is read at each call, so a new login counts from the next request on; it is undefined
  // when nobody is logged in.
  const own = { ...query, bindUserId: UserUtil.get()?.userId }
  return requestQuietly('POST', BaseUrl.getCarList, own).then(pageOf(readCarBaseInfo))
}

/** One page holds more vehicles than a rider has. */
export const getAllCars = async () => (await getCars({ pageNum: 1, pageSize: 100 })).rows

/**
 * Asks for a page of one, and gives undefined when no vehicle matches the filter.
 */
export async function getFirstCar(filter: Pick<CarQuery, 'userCarUseState'> = {}) {
  return (await getCars({ ...filter, pageNum: 1, pageSize: 1 })).rows[0]
}

/**
 * `isDone` reads the current vehicle back and compares its `carVin`, which gives `settle` a check
 * of the back-end's state apart from the reply to the write. The name contains the vin, so
 * switches to two different vehicles don't share one.
 */
export async function markCurrentCar(vin: string): Promise<void> {
  await settle({
    name: `current-car:${vin}`,
    send: () => requestQuietly('POST_FORM', BaseUrl.modifyUseState, { vin }),
    isDone: async () => (await getFirstCar({ userCarUseState: 1 }))?.carVin === vin,
  })
}

export function getCarDetailInfo(carUuid?: string): Promise<CarDetailInfo> {
  return requestQuietly('GET', BaseUrl.carDetailInfo, { carUuid }).then(dataOf(readCarDetailInfo))
}

export function getCarModalConfig(modelId?: string): Promise<CarModalConfig> {
  return requestQuietly('POST', BaseUrl.modelQueryCarModelExtendg, { modelId }).then(
    dataOf(readCarModalConfig),
  )
}

export async function getRealTimeData(vin: string): Promise<CarRealTimeData | undefined> {
  const response = await requestQuietly('POST_FORM', BaseUrl.getRealTimeDataByVins, { vins: vin })
  // The endpoint answers with a list; one vin was sent, so the first row is used, and an empty
  // list gives undefined.
  return rowsOf(readCarRealTimeData)(response)[0]
}

export function getOtaTasks(vin?: string): Promise<OtaTask[]> {
  return requestQuietly('POST', BaseUrl.queryPartsList, { vin }).then(rowsOf(readOtaTask))
}

const NFC_TASK_CODES = [
  'REMOTE_NFC_PAIR',
  'REMOTE_NFC_CARD_UID_SET',
  'REMOTE_NFC_VIR_CARD_UID_SET',
  'REMOTE_NFC_CARD_UID_DEL',
  'REMOTE_NFC_VIR_CARD_UID_DEL',
  'REMOTE_NFC_CARD_UID_SWITCH',
]

/** 0 waits for the vehicle to power on, 2 is being executed. */
const RUNNING_TASK_STATES = ['0', '2']
const EXECUTED_TASK_STATE = '3'

/**
 * Makes a pair of code and state for `Object.fromEntries`. `val` is the entry of `taskParamMap`
 * that bears the task's own code.
 */
function readTaskEntry({ taskParamCode, taskState, taskParamMap }: DataRecord) {
  const code = asText(taskParamCode)
  const state = asText(taskState)
  const isRun = RUNNING_TASK_STATES.includes(state)
  // Any other known state is a failure: '1' sets `hasFailed`, '0' and '2' set `isRun`, and '3' or
  // an empty state sets neither.
  const hasFailed = state !== '' && state !== EXECUTED_TASK_STATE && !isRun
  return [code, { isRun, hasFailed, val: asRecord(taskParamMap)[code] }] as const
}

export async function getLastNfcTasks(terminalId: string, businessType = 41): Promise<TaskDataMap> {
  const query = { sendTaskType: 100, businessType, terminalId, taskParamCodeList: NFC_TASK_CODES }
  const response = await requestQuietly('POST', BaseUrl.queryLastTaskListByTaskParamCode, query)
  // Codes without a row get no key, and of two rows with the same code the later one wins.
  return Object.fromEntries(rowsOf(readTaskEntry)(response))
}

/** Undefined when the response has no row for this terminal. */
export async function getTerminalParams(terminalId: string, params = {}): Promise<TerParamMap | undefined> {
  // `params` is spread last, so a caller can override `enumAnalyze`.
  const { data } = await requestQuietly('POST', BaseUrl.getTerParamValList, {
    terminalId,
    enumAnalyze: false,
    ...params,
  })
  const [row] = asRecords(data)
  // Only the first row is looked at, and its id must match; a row for another terminal gives
  // undefined instead of foreign values.
  return row && asText(row.terminalId) === terminalId ? asRecord(row.paramCodeToValMap) : undefined
}

/** "" when the back-end has none. */
export async function getDefaultCarImgUrl(): Promise<string> {
  const { data } = await requestQuietly('POST', BaseUrl.commonImage, { imageType: 'default_car_img' })
  return asText(asRecords(data)[0]?.url)
}

/**
 * Undefined keeps an unknown count apart from a real 0.
 */
export async function getUnreadAlarmCount(): Promise<number | undefined> {
  const { data } = await requestQuietly('POST', BaseUrl.queryUnreadAlarmState)
  return optionalNumber(data)
}

/**
 * As with the alarms, the payload itself is the number.
 */
export async function getUnreadMessageCount(): Promise<number | undefined> {
  const { data } = await requestQuietly('POST', BaseUrl.getMsgUnreadState, { msgMainType: 'SYSTEM_NOTICE' })
  return optionalNumber(data)
}

/**
 * Unlike the other two counts, this one is nested under `count`.
 */
export async function getUnreadFeedbackCount(): Promise<number | undefined> {
  const { data } = await requestQuietly('GET', BaseUrl.feedbackUnReadCount)
  return optionalNumber(asRecord(data).count)
}
