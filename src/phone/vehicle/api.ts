import { asText } from '@/kit/data'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'
import { dataOf, rowsOf } from '@/phone/core/http'

/** How far back alarms count, in seconds. */
const ALARM_SPAN = 131_104_000

export async function getNewestAlarmName(): Promise<string | undefined> {
  const now = Math.floor(Date.now() / 1000)
  const names = await ask('POST_FORM', BaseUrl.getAlarmHisListForAPP, {
    startTime: now - ALARM_SPAN,
    endTime: now,
    alarmShowSetFrom: 'app',
    pageSize: 1,
    pageNum: 1,
  }).then(rowsOf(({ alarmName }) => asText(alarmName)))
  return names[0]
}

/** The riding time comes as "12.5h" or "45min", the distance in kilometres. */
export function getMonthStat(vin: string) {
  const read = dataOf(({ mileageThisMonth, driveTimeThisMonth }) => ({
    mileageThisMonth: asText(mileageThisMonth),
    driveTimeThisMonth: asText(driveTimeThisMonth),
  }))
  return ask('POST', BaseUrl.queryRouteStat, { vin }).then(read)
}

export interface RideReportPeriod {
  year: string
  period: string
  type: string
}

/** Undefined while no ride report is offered. */
export async function getRideReportPeriod(): Promise<RideReportPeriod | undefined> {
  const reply = await ask('GET', BaseUrl.queryDicOptions, { distCode: 'RIDING_REPORT_APP' })
  const [value] = rowsOf(({ distvalue }) => asText(distvalue))(reply)
  if (value === undefined) return undefined
  const [year = '', period = '', type = ''] = value.split('-')
  return { year, period, type }
}

/** The title of the agreement on ride reports, or "". */
export async function getRideReportAgreement(): Promise<string> {
  const page = { catalogNos: ['RIDING_REPORT'], pageNum: 1, pageSize: 1 }
  const titles = await ask('POST', BaseUrl.getDocumentsList, page).then(
    rowsOf(({ title, newsAbstract, catalogName }) => asText(title || newsAbstract || catalogName)),
  )
  return titles[0] ?? ''
}
