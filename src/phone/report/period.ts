import dayjs from 'dayjs'
import { t } from '@/kit/text'
import { getAppDownloadBase, getH5ReportBase } from '@/phone/core/baseUrl'

/** What identifies one report. */
export interface ReportPeriod {
  userId: string
  carVin: string
  reportType: string
  reportYear: string
  reportQuarter: string
}

/** Fills in the type, and the quarter of a quarterly report. */
export function withDefaults(period: ReportPeriod): ReportPeriod {
  const reportType = period.reportType || 'QUARTERLY'
  return {
    ...period,
    reportType,
    reportQuarter: reportType === 'QUARTERLY' ? period.reportQuarter || 'Q2' : '',
  }
}

export const isYear = (text: string): boolean => /^\d{4}$/.test(text)

/** The first and last day, "YYYY-MM-DD"; empty when they aren't known. */
export type Days = [] | [first: string, last: string]

export function quarterDays({ reportYear, reportQuarter }: ReportPeriod): Days {
  const quarter = ['Q1', 'Q2', 'Q3', 'Q4'].indexOf(reportQuarter.toUpperCase())
  if (quarter < 0 || !isYear(reportYear)) return []
  const first = dayjs(`${reportYear}-01-01`).add(quarter * 3, 'month')
  return [first.format('YYYY-MM-DD'), first.add(2, 'month').endOf('month').format('YYYY-MM-DD')]
}

/** "2026.04.01 - 2026.06.30" */
export const coverRange = (days: Days): string => days.map((day) => day.replaceAll('-', '.')).join(' - ')

export function sharePeriodCopy([first, last]: Days, reportYear: string): string {
  const period =
    first && last ? `${dayjs(first).format('YYYY.MMDD')}-${dayjs(last).format('MMDD')}` : reportYear
  return t('report.poster.period', { period })
}

function withQuery(address: string, query: Record<string, string>): string {
  const pairs = Object.entries(query)
    .filter(([, value]) => value)
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
  return pairs.length ? `${address}${address.includes('?') ? '&' : '?'}${pairs.join('&')}` : address
}

/** A web page that leads whoever opens it to their own report of this period, or to the app's download. */
export function buildShareUrl({ reportYear, reportQuarter }: ReportPeriod): string {
  return withQuery(getH5ReportBase(), {
    target: 'ridingReport',
    url: withQuery('/pages/ridingReport/ridingReport', { reportYear, reportQuarter }),
    scheme: 'lfmc://ridingReport',
    download: getAppDownloadBase(),
  })
}
