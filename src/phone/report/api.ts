import { asRecord, asText, type DataRecord, isRecord, parseJson } from '@/kit/data'
import { t } from '@/kit/text'
import { BaseUrl } from '@/phone/core/baseUrl'
import type { ApiEnvelope } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import type { ReportPeriod } from './period'

export interface ReportPayload {
  /** As the back-end sent it, which is also how it is cached. */
  report: DataRecord
  /** The period that the response names, which may differ from the one that was asked for. */
  period: ReportPeriod
  serverCreateTime: string
}

/** The back-end has answered that there is none, so a retry can't help. */
export class NoReport extends Error {}

const parsed = (value: unknown): unknown => (typeof value === 'string' ? parseJson(value) : value)

/** Both `data` and its `reportJson` come as a record or as JSON text. Throws what the rider should read. */
export function parseReportPayload(reply: ApiEnvelope, asked: ReportPeriod): ReportPayload {
  const message = reply.message || asText(reply.msg)
  if (reply.code !== 200) throw new Error(message || t('report.serviceFailed'))

  const data = parsed(reply.data)
  const report = isRecord(data) && data.reportJson ? parsed(data.reportJson) : data
  if (!isRecord(report) || !Object.keys(report).length) {
    const plainText = data === undefined ? asText(reply.data) : ''
    throw new NoReport(plainText || message || t('report.noData'))
  }

  const outer = asRecord(data)
  const named = (field: keyof ReportPeriod) => asText(outer[field] || report[field] || asked[field])
  const { createTime, reportCreateTime, dataCreateTime, updateTime, createDate } = outer
  return {
    report,
    period: {
      userId: asked.userId,
      carVin: asText(outer.carVin || outer.vin || report.carVin || report.vin || asked.carVin),
      reportType: named('reportType'),
      reportYear: named('reportYear'),
      reportQuarter: named('reportQuarter'),
    },
    serverCreateTime: asText(createTime || reportCreateTime || dataCreateTime || updateTime || createDate),
  }
}

export async function getReport(terminalId: string, period: ReportPeriod): Promise<ReportPayload> {
  const { reportYear, reportQuarter, reportType } = period
  const query = { terminalId, reportYear, reportQuarter, reportType }
  return parseReportPayload(await requestQuietly('GET', BaseUrl.ridingReportGetReport, query), period)
}
