import { bus } from '@/kit/bus'
import { delay } from '@/kit/delay'
import { pictureInfo } from '@/kit/files'
import { withTimeout } from '@/kit/timeout'
import { cacheUtil, UserUtil } from '@/phone/core/http'
import { open } from '@/phone/core/routes'
import { useVehicleStore } from '@/phone/store/vehicle'
import type { Offer } from '@/phone/ui/offers/offers'
import { getOffers } from './api'
import { loadPopup, type Popup, takeTurn } from './popupTurns'

declare module '@/kit/bus' {
  interface BusEvents {
    showRidingReportPopup: [{ data: Offer[]; terminalId: string }]
  }
}

const ACTIVITY_POPUP = '/pages/popup/activityPopup'
const CAR_POLL_MS = 1000
const MAX_CAR_POLLS = 6
const MAX_PICTURE_WAIT_MS = 10_000

const getActivityData = () => findOffers('COMMUNITY_ACTIVITY', 'activity_closed_')
const getRidingReportData = () => findOffers('RIDING-REPORT-ACT', 'riding_report_')

/** Null when there are no new ones, and after a failure. */
async function findOffers(catalogNo: string, mark: string): Promise<Offer[] | null> {
  try {
    const offers = await getOffers(catalogNo)
    if (!offers[0] || !isNew(offers, mark)) return null
    // The popup shows nothing else.
    await withTimeout(pictureInfo(offers[0].src), MAX_PICTURE_WAIT_MS)
    return offers
  } catch (reason) {
    console.warn('findOffers', catalogNo, reason)
    return null
  }
}

/** The popup stores a flag for an offer that it has shown, so that each appears once. */
const isNew = ([first]: Offer[], mark: string): boolean =>
  cacheUtil.get(mark + (first?.url ?? '')) === undefined

/** By the time of the answer, the rider may have turned to another page. */
export async function checkActivity(untilVisible: () => Promise<void>): Promise<void> {
  const activities = await getActivityData()
  if (!activities || !(await loadPopup(ACTIVITY_POPUP))) return
  await untilVisible()
  await takeTurn(() => (isNew(activities, 'activity_closed_') ? openActivityPopup(activities) : undefined))
}

function openActivityPopup(data: Offer[]): Promise<Popup> {
  return open(ACTIVITY_POPUP, { messages: { 'activityPopup:setData': { data } } })
}

export async function checkRidingReport(): Promise<void> {
  if (!UserUtil.isLogin() || !(await hasCar())) return
  const reports = await getRidingReportData()
  if (!reports) return
  // This popup is part of the tab, and would come up under a notice.
  await takeTurn(() => undefined)
  openRidingReportPopup(reports)
}

/** Waits a few seconds, because the vehicle list may still be loading after a start. */
async function hasCar(): Promise<boolean> {
  for (let waits = 0; !useVehicleStore().carBaseInfo.carVin; waits++) {
    if (waits === MAX_CAR_POLLS) return false
    await delay(CAR_POLL_MS)
  }
  return true
}

/** The vehicle tab listens for this event and shows the popup. */
function openRidingReportPopup(data: Offer[]): void {
  bus.emit('showRidingReportPopup', { data, terminalId: useVehicleStore().carBaseInfo.terminalId ?? '' })
}
