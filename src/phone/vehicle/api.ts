import { asText, isRecord } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { requestAlarms } from '@/phone/core/api'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { BaseUrl } from '@/phone/core/baseUrl'
import { rowsOf } from '@/phone/core/http'
import type { MonthStat } from './model'

const readAlarm = record({ alarmName: text, nickName: text, carModelName: text })

/** The newest of all the rider's vehicles. */
export async function getNewestAlarm(): Promise<ReturnType<typeof readAlarm> | undefined> {
  const response = await requestAlarms({ pageNum: 1, pageSize: 1 })
  return rowsOf(readAlarm)(response)[0]
}

const readMonthStat = record({ mileageThisMonth: text, driveTimeThisMonth: text })

/** Undefined for a response without data, which doesn't mean a month without rides. */
export async function getMonthStat(vin: string): Promise<MonthStat | undefined> {
  const { data } = await requestQuietly('POST', BaseUrl.queryRouteStat, { vin })
  return isRecord(data) ? readMonthStat(data) : undefined
}

export interface RideReportPeriod {
  year: string
  period: string
  type: string
}

/** Undefined while no ride report is offered. */
export async function getRideReportPeriod(): Promise<RideReportPeriod | undefined> {
  const reply = await requestQuietly('GET', BaseUrl.queryDicOptions, { distCode: 'RIDING_REPORT_APP' })
  const [value] = rowsOf(({ distvalue }) => asText(distvalue))(reply)
  if (value === undefined) return undefined
  const [year = '', period = '', type = ''] = value.split('-')
  return { year, period, type }
}

/** The title of the agreement on ride reports, or "". */
export async function getRideReportAgreement(): Promise<string> {
  const page = { catalogNos: ['RIDING_REPORT'], pageNum: 1, pageSize: 1 }
  const titles = await requestQuietly('POST', BaseUrl.getDocumentsList, page).then(
    rowsOf(({ title, newsAbstract, catalogName }) => asText(title || newsAbstract || catalogName)),
  )
  return titles[0] ?? ''
}
