import { bus } from '@/kit/bus'
import { asText, type DataRecord } from '@/kit/data'
import { type Channel, open } from '@/kit/pages'
import { cacheUtil, UserUtil } from '@/phone/core/http'
import { useVehicleStore } from '@/phone/store/vehicle'
import { getOffers } from './api'
import { takeTurn } from './popupTurns'

const CAR_WAIT = 1000
const CAR_WAITS = 6

export const getActivityData = () => findOffers('COMMUNITY_ACTIVITY')
export const getRidingReportData = () => findOffers('RIDING-REPORT-ACT')

/** Null when there are none, and after a failure. */
async function findOffers(catalogNo: string): Promise<DataRecord[] | null> {
  try {
    const offers = await getOffers(catalogNo)
    return offers.length ? offers : null
  } catch (reason) {
    console.warn('findOffers', catalogNo, reason)
    return null
  }
}

/** Whoever shows an offer marks it, so that it comes once. */
const isNew = ([first]: DataRecord[], mark: string): boolean =>
  cacheUtil.get(mark + asText(first?.url)) === undefined

export async function checkActivity(): Promise<void> {
  const activities = await getActivityData()
  if (!activities) return
  await takeTurn(() => (isNew(activities, 'activity_closed_') ? openActivityPopup(activities) : undefined))
}

async function openActivityPopup(data: DataRecord[]): Promise<Channel> {
  const popup = await open('/pages/popup/activityPopup')
  bus.emit('activityPopup:setData', { data })
  return popup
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
function openRidingReportPopup(data: DataRecord[]): void {
  bus.emit('showRidingReportPopup', { data, terminalId: useVehicleStore().carBaseInfo.terminalId ?? '' })
}
