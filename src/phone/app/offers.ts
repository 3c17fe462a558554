import { bus } from '@/kit/bus'
import { asRecords, asText, type DataRecord, parseJson } from '@/kit/data'
import { type Channel, open } from '@/kit/pages'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'
import { cacheUtil, rowsOf, UserUtil } from '@/phone/core/http'
import { useVehicleStore } from '@/phone/store/vehicle'
import { takeTurn } from './popupTurns'

const CAR_WAIT = 1000
const CAR_WAITS = 6

export const getActivityData = () => getOffers('COMMUNITY_ACTIVITY')
export const getRidingReportData = () => getOffers('RIDING-REPORT-ACT')

/** The list that the first document of a catalogue holds as JSON; null when there is none. */
async function getOffers(catalogNo: string): Promise<DataRecord[] | null> {
  const data = { catalogNos: [catalogNo], pageNum: 1, pageSize: 1 }
  try {
    const reply = await ask('POST', BaseUrl.getDocumentsList, data)
    const [html = ''] = rowsOf(({ htmlContent }) => asText(htmlContent))(reply)
    const offers = asRecords(parseJson(html))
    return offers.length ? offers : null
  } catch (reason) {
    console.warn('getOffers', catalogNo, reason)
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
