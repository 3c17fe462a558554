import { number, optionalNumber, record, type RecordOf, records, text } from '@/kit/fields'

/** Its figures stay the texts that the back-end sent; "" is unknown. */
const TRIP_FIELDS = {
  id: text,
  beginTimeStr: text,
  endTimeStr: text,
  mileageStr: text,
  avgSpeedStr: text,
  maxSpeed: text,
  /** The riding time, such as "1h20min". */
  subRouteSecStr: text,
  quickAccelCount: text,
  quickDecelCount: text,
  /** The number of hard leans. */
  bkCount: text,
  address: text,
  addressEnd: text,
  lng: number,
  lat: number,
}
export type TripRecord = RecordOf<typeof TRIP_FIELDS>

const DAY_FIELDS = {
  beginDateStr: text,
  /** The day's local midnight, in Unix seconds. */
  beginDateUtc: number,
  subRouteMileage: optionalNumber,
}

export const readTripDayGroup = record({ ...DAY_FIELDS, subRouteList: records(TRIP_FIELDS) })
export type TripDayGroup = ReturnType<typeof readTripDayGroup>

export const readDayRouteStat = record({
  ...DAY_FIELDS,
  subRouteMaxBodyTollAngle: (degrees) => Math.abs(number(degrees)),
})
export type DayRouteStat = ReturnType<typeof readDayRouteStat>

export const readRouteStat = record({
  subRouteNum: number,
  subRouteMileage: number,
  subRouteAvgSpeed: number,
  subRouteSecStr: text,
  mileageThisMonth: number,
  driveTimeThisMonth: text,
  mileageRecently7Days: number,
  avgSpeedRecently7Days: number,
  driveSecondsRecently7Days: optionalNumber,
})
export type RouteStat = ReturnType<typeof readRouteStat>

export const readOwnership = record({ bindDays: optionalNumber, totalMileage: number })
export type Ownership = ReturnType<typeof readOwnership>

/** The alarm types of what the terminal notices while riding. */
export const WARN_TYPES = { launch: 62467, acceleration: 62469, deceleration: 62470, lean: 62471 }
export type EventKind = keyof typeof WARN_TYPES

export const readEjectionRecord = record({
  id: text,
  beginTimeStr: text,
  endTimeStr: text,
  ejectionSeconds: text,
  lng: number,
  lat: number,
  nickName: text,
  carModelName: text,
})
export type EjectionRecord = ReturnType<typeof readEjectionRecord>

/** What a list sends to the trip's page. */
export interface TripHandOver {
  fenceData: TripRecord
  carVin?: string
  terminalId?: string
}

/** What the trip's page sends to the share preview: the trip, and pictures of what only that page can draw. */
export interface TripShareShots {
  data: TripRecord
  defaultMapImg: string
  chartSpeed?: string
  chartRev?: string
}

/**
 * Joins the groups of a day whose trips came on two pages. The day's total stays that of the first. The second page
 * repeats a trip if a new one has come meanwhile.
 */
export function mergeDays(groups: TripDayGroup[]): TripDayGroup[] {
  const days = new Map<number, TripDayGroup>()
  for (const group of groups) {
    const known = days.get(group.beginDateUtc)
    const further = group.subRouteList.filter(({ id }) => !known?.subRouteList.some((trip) => trip.id === id))
    const merged = known && { ...known, subRouteList: [...known.subRouteList, ...further] }
    days.set(group.beginDateUtc, merged ?? group)
  }
  return [...days.values()]
}

/** Cut to one decimal, not rounded. */
export function distanceText(mileage: string): string {
  return Number(mileage) ? mileage.replace(/(\.\d).*/, '$1') : '--'
}

export interface Quantity {
  value: string | number
  unit?: string
}

/** Splits "1h20min" into its numbers and units; any other text stays whole. */
export function formateTime(duration: string): Quantity[] {
  const pieces = (duration || '-').matchAll(/(.+?)(?:(?<=\d)(day|h|min)|$)/gi)
  return [...pieces].map(([, value = '', unit]) => ({ value, unit }))
}

/** Rounded up to one decimal. */
export const toHours = (seconds: number): number => Math.ceil(seconds / 360) / 10
