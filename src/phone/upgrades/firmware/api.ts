import { flag, record, text, texts } from '@/kit/fields'
import { BaseUrl } from '@/phone/core/baseUrl'
import { dataOf, request, rowsOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { type OtaTask, readOtaTask } from '@/phone/core/vehicleRecords'
import type { OtaConditionItem } from './model'

const post = (url: string, data: object) => request({ url, method: 'POST', data })

export function getTaskStatus(vin: string, taskId?: string): Promise<OtaTask> {
  return requestQuietly('POST', BaseUrl.queryTaskStatus, { vin, taskId }).then(dataOf(readOtaTask))
}

export function getConditions(vin: string): Promise<OtaConditionItem[]> {
  return post(BaseUrl.queryOtaCondition, { vin }).then(rowsOf(record({ tip: text, desc: text, flag })))
}

export async function getReminders(vin: string): Promise<string[]> {
  return texts((await post(BaseUrl.queryOtaReminder, { vin })).data)
}

/** Resolves with the back-end's confirmation. */
export async function startTask(vin: string, taskId?: string): Promise<string> {
  return (await post(BaseUrl.startTask, { vin, taskId, startType: 1 })).message
}
