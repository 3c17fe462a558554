import dayjs from 'dayjs'
import { asText } from '@/kit/data'
import { cacheUtil } from '@/phone/core/http'
import { addBtLog } from '@/phone/core/api'
import { usePollingStore } from '@/phone/store/polling'

const PENDING = 'DashboardVersionInfoStr'
const RETRY_MS = 10_000

let timer: ReturnType<typeof setInterval> | undefined

/** Stores the report first, so that it survives until the phone is back on the internet. */
export function reportDashboardVersion(report: string): void {
  cacheUtil.set(PENDING, report)
  pushDashboardVersionInfo()
}

/** Resends a stored report of the dashboard's version until the back-end accepts it. */
export function pushDashboardVersionInfo(): void {
  clearInterval(timer)
  const report = asText(cacheUtil.get(PENDING))
  if (!report) return
  timer = setInterval(send, RETRY_MS, report)
  void send(report)
}

async function send(report: string): Promise<void> {
  if (!usePollingStore().appShow) return
  const time = dayjs().format('YYYY-MM-DD HH:mm:ss SSS')
  try {
    await addBtLog({ btName: 'dashota', terminalId: 1_000_000_000, time, version: 2 }, report)
    // A newer report may have been stored meanwhile.
    if (cacheUtil.get(PENDING) !== report) return
    cacheUtil.del(PENDING)
    clearInterval(timer)
  } catch (reason) {
    console.warn('pushDashboardVersionInfo failed:', reason)
  }
}
