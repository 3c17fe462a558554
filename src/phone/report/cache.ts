import { asRecord, asText, type DataRecord, isRecord } from '@/kit/data'
import { phoneStorage } from '@/kit/storage'
import { getLanguage } from '@/kit/text'
import { cacheUtil } from '@/phone/core/http'
import type { ReportPayload } from './api'
import { type ReportPeriod, withDefaults } from './period'

/** A period has one meta record, which names the version of its data record. Undefined when its owner is unknown. */
function keysOf(period: ReportPeriod) {
  const { userId, carVin, reportType, reportYear, reportQuarter } = withDefaults(period)
  if (!userId || !carVin) return undefined
  const path = [userId, carVin, reportType, reportYear, reportQuarter || 'NONE'].join('/')
  const dataPrefix = `ridingReport/cache/data/${path}/`
  return {
    meta: `ridingReport/cache/meta/${path}`,
    dataPrefix,
    data: (createTime: string) => dataPrefix + (createTime.replace(/\W/g, '') || 'NONE'),
  }
}

/** A finished period doesn't change, so a cached report never expires. But its texts came in one language. */
export function loadCachedReportRecord(period: ReportPeriod): DataRecord | undefined {
  const keys = keysOf(period)
  const meta = keys && cacheUtil.get(keys.meta)
  if (!keys || !isRecord(meta) || meta.language !== getLanguage()) return undefined
  const { report } = asRecord(cacheUtil.get(keys.data(asText(meta.latestCreateTime))))
  return isRecord(report) && Object.keys(report).length ? report : undefined
}

/** Replaces the period's older versions. */
export function saveReportCacheRecord({ period, report, serverCreateTime }: ReportPayload): void {
  const keys = keysOf(period)
  if (!keys) return
  const dataKey = keys.data(serverCreateTime)
  const stamp = { ...withDefaults(period), language: getLanguage(), fetchedAt: Date.now() }
  cacheUtil.put(dataKey, { ...stamp, serverCreateTime, report })
  cacheUtil.put(keys.meta, { ...stamp, latestCreateTime: serverCreateTime })
  for (const key of phoneStorage.keys()) {
    if (key.startsWith(keys.dataPrefix) && key !== dataKey) cacheUtil.del(key)
  }
}
