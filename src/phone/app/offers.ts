import { bus } from '@/kit/bus'
import { cacheUtil, UserUtil } from '@/phone/core/http'
import { open } from '@/phone/core/routes'
import { useVehicleStore } from '@/phone/store/vehicle'
import type { Offer } from '@/phone/ui/offers'
import { getOffers } from './api'
import { type Popup, takeTurn } from './popupTurns'

declare module '@/kit/bus' {
  interface BusEvents {
    showRidingReportPopup: [{ data: Offer[]; terminalId: string }]
  }
}

const CAR_WAIT = 1000
const CAR_WAITS = 6

export const getActivityData = () => findOffers('COMMUNITY_ACTIVITY')
export const getRidingReportData = () => findOffers('RIDING-REPORT-ACT')

/** Null when there are none, and after a failure. */
async function findOffers(catalogNo: string): Promise<Offer[] | null> {
  try {
    const offers = await getOffers(catalogNo)
    return offers.length ? offers : null
  } catch (reason) {
    console.warn('findOffers', catalogNo, reason)
    return null
  }
}

/** Whoever shows an offer marks it, so that it comes once. */
const isNew = ([first]: Offer[], mark: string): boolean =>
  cacheUtil.get(mark + (first?.url ?? '')) === undefined

export async function checkActivity(): Promise<void> {
  const activities = await getActivityData()
  if (!activities) return
  await takeTurn(() => (isNew(activities, 'activity_closed_') ? openActivityPopup(activities) : undefined))
}

function openActivityPopup(data: Offer[]): Promise<Popup> {
  return open('/pages/popup/activityPopup', { messages: { 'activityPopup:setData': { data } } })
}

export async function checkRidingReport(): Promise<void> {
  if (!UserUtil.isLogin() || !(await hasCar())) return
  const reports = await getRidingReportData()
  if (reports && isNew(reports, 'riding_report_')) openRidingReportPopup(reports)
}

/** After a start the vehicles are still on their way. */
async function hasCar(): Promise<boolean> {
  for (let waits = 0; !useVehicleStore().carBaseInfo.carVin; waits++) {
    if (waits === CAR_WAITS) return false
    await new Promise((resolve) => setTimeout(resolve, CAR_WAIT))
  }
  return true
}

/** The vehicle's tab shows it. */
function openRidingReportPopup(data: Offer[]): void {
  bus.emit('showRidingReportPopup', { data, terminalId: useVehicleStore().carBaseInfo.terminalId ?? '' })
}
