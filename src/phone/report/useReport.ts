/*
 * Loads the ride report for the vehicle and period in the page's query and tells the tracker how
 * it is viewed. `asked` holds what the query and the current vehicle give, and `period` fills in
 * its defaults. The loader looks in the cache by `period` first; only without a cached record does
 * it send `asked` to the back-end, whose answer it caches for the next time.
 */
import { computed, ref } from 'vue'
import type { DataRecord } from '@/kit/data'
import { onHide, onLoad, onShow, onUnload, usePage } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { UserUtil } from '@/phone/core/http'
import { tracker } from '@/phone/core/tracker'
import { useVehicleStore } from '@/phone/store/vehicle'
import { getReport, NoReport } from './api'
import { loadCachedReportRecord, saveReportCacheRecord } from './cache'
import { readRideReport } from './model'
import { type ReportPeriod, withDefaults } from './period'

/** The report that the page's query names. A shared link names no vehicle and means the current one. */
export function useReport() {
  const page = usePage()
  const { query } = page
  const vehicle = useVehicleStore()

  const terminalId = computed(() => query.terminalId || vehicle.carBaseInfo.terminalId || '')
  const asked = computed((): ReportPeriod => {
    // The current vehicle lends its VIN only to its own terminal. If the query names terminal T2
    // while T1 is current, and gives no VIN, `carVin` stays "" instead of pairing T2 with the VIN
    // of T1.
    const current = terminalId.value === vehicle.carBaseInfo.terminalId ? vehicle.carBaseInfo : undefined
    return {
      // Never the query's: a link could name another rider whose report is cached on this phone.
      userId: UserUtil.get()?.userId ?? '',
      carVin: query.carVin || query.vin || current?.carVin || '',
      reportType: query.reportType ?? '',
      reportYear: query.reportYear ?? '',
      reportQuarter: query.reportQuarter ?? '',
    }
  })
  const period = computed(() => withDefaults(asked.value))

  /** Whether the report's failure says that there is none. */
  const isMissing = ref(false)

  async function fetchAndCache(): Promise<DataRecord> {
    try {
      const payload = await getReport(terminalId.value, asked.value)
      saveReportCacheRecord(payload)
      return payload.report
    } catch (reason) {
      // Set before the error is thrown on, so that `isMissing` already fits when the failure
      // shows. Another kind of failure sets it back to false.
      isMissing.value = reason instanceof NoReport
      throw reason
    }
  }

  const report = useRecord(async () => {
    const cached = loadCachedReportRecord(period.value)
    const shown = readRideReport(cached ?? (await fetchAndCache()), period.value)
    tracker.track('rp_report_view', { cached: cached !== undefined })
    // The rider may have left the page while the report loaded. The stay then starts in `onShow`,
    // which in turn skips it as long as there is no data.
    if (page.isVisible) tracker.stayStart()
    return shown
  })

  const endStay = () => tracker.stayEnd(page.route)

  onLoad(() => void tracker.track('rp_entry_click', { source: query.source || 'unknown' }))
  onShow(() => report.data && tracker.stayStart())
  onHide(endStay)
  onUnload(endStay)

  return { period, report, isMissing }
}
