import { asRecord, type DataRecord, isRecord } from '@/kit/data'
import { delay } from '@/kit/delay'
import { settle } from '@/kit/state'
import { t } from '@/kit/text'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { BaseUrl } from '@/phone/core/baseUrl'
import { type ApiEnvelope, pageOf, request, rowsOf } from '@/phone/core/http'
import { dayRange, type TimeRange } from './calendar'
import { readTrack } from './detail/track'
import {
  type EventKind,
  type Ownership,
  readDayRouteStat,
  readEjectionRecord,
  readOwnership,
  readRouteStat,
  readTripDayGroup,
  type RouteStat,
  type TripRecord,
  WARN_TYPES,
} from './model'

/** The track of a long ride has megabytes. */
const TRACK_TIMEOUT_MS = 60_000

interface Paging {
  pageNum: number
  pageSize: number
}

/** The client also lets some codes pass that aren't a success. Where there is nothing to tell, `data` may be missing. */
function successful(reply: ApiEnvelope): ApiEnvelope {
  if (reply.code === 200) return reply
  throw new Error(t('app.appTip88'))
}

/** A response without data tells nothing, so what is `known` already still holds. */
function dataOr<T>(known: T | undefined, read: (data: DataRecord) => T): (reply: ApiEnvelope) => T {
  return ({ data }) => (known && !isRecord(data) ? known : read(asRecord(data)))
}

const created = ([createStartTime, createEndTime]: TimeRange) => ({ createStartTime, createEndTime })

export function getSubRoute(method: 'POST' | 'POST_FORM', vin: string, range: TimeRange, paging: Paging) {
  return requestQuietly(method, BaseUrl.getSubRoute, { ...paging, vin, ...created(range) })
    .then(successful)
    .then(pageOf(readTripDayGroup))
    .then(({ rows, hasNextPage = false }) => ({ rows, hasNextPage }))
}

/** All trips that began on this day, "YYYY-MM-DD". */
export async function getTripsOfDay(vin: string, day: string): Promise<TripRecord[]> {
  const { rows } = await getSubRoute('POST', vin, dayRange(day), { pageNum: 1, pageSize: 100 })
  return rows.flatMap(({ subRouteList }) => subRouteList)
}

/** Without a range, of all time. */
export function queryRouteStat(vin: string, { range, known }: { range?: TimeRange; known?: RouteStat } = {}) {
  return requestQuietly('POST', BaseUrl.queryRouteStat, { vin, ...(range && created(range)) })
    .then(successful)
    .then(dataOr(known, readRouteStat))
}

/** The days of a month, in order. */
export async function queryDayRouteStat(vin: string, range: TimeRange) {
  const body = { pageNum: 1, pageSize: 100, vin, ...created(range) }
  const days = await requestQuietly('POST', BaseUrl.queryDayRouteStat, body)
    .then(successful)
    .then(rowsOf(readDayRouteStat))
  return days.sort((one, other) => one.beginDateUtc - other.beginDateUtc)
}

export function getCarBindDaysAndMileage(vin: string, known?: Ownership) {
  return requestQuietly('POST_FORM', BaseUrl.getCarBindDaysAndMileage, { vin })
    .then(successful)
    .then(dataOr(known, readOwnership))
}

/** A page size of 0 returns all events. */
export function queryEjectionList(
  terminalId: string,
  kind: EventKind,
  [startTime, endTime]: TimeRange,
  paging: Paging = { pageNum: 1, pageSize: 0 },
) {
  const body = {
    ...paging,
    terminalId,
    startTime,
    endTime,
    alaFrom: 5,
    warnType: WARN_TYPES[kind],
    baseType: 0,
  }
  return requestQuietly('POST', BaseUrl.queryEjectionList, body)
    .then(successful)
    .then(pageOf(readEjectionRecord))
}

export async function queryHistoryTrackDetail(carVin: string, { beginTimeStr, endTimeStr }: TripRecord) {
  const body = { carVin, fromDateStr: beginTimeStr, toDateStr: endTimeStr, isZoomIn: 1 }
  const { data } = await request({
    method: 'POST_FORM',
    url: BaseUrl.queryHistoryTrackDetail,
    data: body,
    showLoading: false,
    isLarge: true,
    timeout: TRACK_TIMEOUT_MS,
  })
  // Parsing a long track has kept touches waiting long enough.
  await delay(0)
  return readTrack(asRecord(data).listPoint)
}

export async function delSubRoute(vin: string, { id, beginTimeStr }: TripRecord): Promise<void> {
  await settle({
    name: `delete-trip:${id}`,
    send: () => requestQuietly('POST', BaseUrl.delSubRoute, { id }),
    isDone: async () => !(await getTripsOfDay(vin, beginTimeStr.slice(0, 10))).some((trip) => trip.id === id),
    byAnyone: true,
  })
}
