/*
 * Keeps the state behind the two links to the ride report and builds the query with which its page
 * is opened. The period and the agreement's title are fetched ahead into refs, so opening a report
 * waits for no request. An offer arrives over the bus, stays in rrPopupData until endOffer clears
 * it, and is then marked in the cache under its URL. Either link first passes isExpired.
 */
import { storeToRefs } from 'pinia'
import { reactive, ref, toRef } from 'vue'
import { bus } from '@/kit/bus'
import { toast } from '@/kit/feedback'
import { onShow } from '@/kit/pages'
import type { QueryValues } from '@/kit/pageUrl'
import { t } from '@/kit/text'
import { globalData } from '@/phone/core/globalData'
import { cacheUtil, UserUtil } from '@/phone/core/http'
import { open } from '@/phone/core/routes'
import { tracker } from '@/phone/core/tracker'
import { useVehicleStore } from '@/phone/store/vehicle'
import type { Offer } from '@/phone/ui/offers/offers'
import { askToRenew, isPastLastDay } from '@/phone/ui/vehicle/guards'
import { getRideReportAgreement, getRideReportPeriod, type RideReportPeriod } from './api'

const REPORT_PAGE = '/pages/ridingReport/ridingReport'
const NO_PERIOD: RideReportPeriod = { year: '', period: '', type: '' }

type Source = 'home_float' | 'home_popup'

/** The tab's two links to the ride report: the entry on the vehicle's picture, and the popup that offers a new one. */
export function useRideReport() {
  const { carBaseInfo } = storeToRefs(useVehicleStore())

  const rideReportConfig = ref<RideReportPeriod | null>(null)
  const showRideReportEntry = ref(true)
  const rrPopupData = ref<Offer[] | null>(null)
  const rrPopupInfo = ref<{ terminalId: string } | null>(null)
  const cachedAgreementTitle = ref('')

  /** Keeps the previous period when the request fails. */
  async function fetchRideReportConfig(): Promise<void> {
    const period = await getRideReportPeriod().catch(() => undefined)
    if (!period) return
    rideReportConfig.value = period
    // The global copy outlives this composable, so reportQuery can use it while a new instance
    // still waits for its own answer.
    globalData.rideReportConfig = period
  }

  async function fetchAgreementTitle(): Promise<void> {
    // A failure leaves the title empty, so the next call asks again; once a title has come, no
    // further request is made.
    if (!cachedAgreementTitle.value) {
      cachedAgreementTitle.value = await getRideReportAgreement().catch(() => '')
    }
  }

  function reportQuery(terminalId: string, source: Source): QueryValues {
    const { year, period, type } = rideReportConfig.value ?? globalData.rideReportConfig ?? NO_PERIOD
    return {
      terminalId,
      carVin: carBaseInfo.value.carVin ?? '',
      userId: UserUtil.get()?.userId ?? '',
      reportYear: year,
      reportQuarter: period,
      reportType: type,
      source,
      agreementTitle: cachedAgreementTitle.value || undefined,
    }
  }

  // True means that the caller must stop. The prompt to renew is then already on its way and isn't
  // awaited.
  function isExpired(source: Source): boolean {
    if (!isPastLastDay()) return false
    void askToRenew(() => tracker.track('rp_renew_click', { source }, { immediate: true, drain: true }))
    return true
  }

  function openRideReport(): void {
    const { terminalId } = carBaseInfo.value
    if (!terminalId) return toast(t('vehicle.bindForReport'))
    if (!isExpired('home_float')) void open(REPORT_PAGE, { query: reportQuery(terminalId, 'home_float') })
  }

  function rrPopupOnData({ data, terminalId }: { data: Offer[]; terminalId: string }): void {
    rrPopupData.value = data
    rrPopupInfo.value = { terminalId }
  }

  /** Opened or closed, the same report isn't offered again. */
  function endOffer(): void {
    // Only the first offer is marked: for the URL 'Q4' the key is riding_report_Q4. Without an
    // offer nothing is cached.
    const offer = rrPopupData.value?.[0]
    if (offer) cacheUtil.set(`riding_report_${offer.url}`, true)
    rrPopupData.value = null
  }

  function rrPopupGo(): void {
    // The expiry check comes before endOffer, so a rider who must renew first keeps the offer and
    // can open it later.
    if (!rrPopupData.value?.[0] || isExpired('home_popup')) return
    // The vehicle may have been switched since the offer came.
    const terminalId = carBaseInfo.value.terminalId || rrPopupInfo.value?.terminalId || ''
    const query = reportQuery(terminalId, 'home_popup')
    endOffer()
    void open(REPORT_PAGE, { query })
  }

  bus.on('showRidingReportPopup', rrPopupOnData)
  onShow(() => (showRideReportEntry.value = UserUtil.isLogin()))

  // The reactive wrapper unwraps the refs, so a caller reads rrPopupData without .value.
  // Destructuring the result would lose that link.
  return reactive({
    rideReportConfig,
    showRideReportEntry,
    rideReportEntryPos: toRef(globalData, 'rideReportEntryPos'),
    rrPopupData,
    fetchRideReportConfig,
    fetchAgreementTitle,
    openRideReport,
    rrPopupGo,
    endOffer,
  })
}
