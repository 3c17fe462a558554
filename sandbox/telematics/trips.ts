/*
 * Serves a vehicle's ride history: trips by day, a month's calendar, totals, riding alarms and the
 * track of a single trip. The list and statistics handlers begin with chosen, which checks
 * ownership and reads the time range, and then shape the trips with byDay, dayRecord and
 * tripRecord. Alarm counts and lean angles are derived from a trip's id and path, so they repeat
 * from one request to the next. Totals over a vehicle's whole life include deleted trips, while
 * lists and date ranges go through between.
 */
import dayjs from 'dayjs'
import { asNumber, asText } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, refuse, type RiderCall, type Situations } from '../frame'
import { page } from '../paging'
import { dateText, DAY, HOUR, MINUTE, SECOND, timeText } from '../world/time'
import { toPosition } from '../world/town/town'
import { speedsOf, totals, trackOf, type Trip, trips } from '../world/trips'
import { shortName } from '../world/vehicleRecords'
import { type Vehicle, vehicles } from '../world/vehicles'
import { ownVehicle } from './vehicles'

/**
 * Returns a number, so trailing zeros vanish: 12.04 becomes 12, not '12.0'.
 */
const rounded = (value: number, digits = 1) => Number(value.toFixed(digits))

/**
 * Leftover seconds are dropped: 3725 gives '1h2min' and 59 gives '0min'.
 */
function lasting(seconds: number): string {
  const [hours, minutes] = [Math.floor((seconds * SECOND) / HOUR), Math.floor((seconds % 3600) / 60)]
  return hours ? `${hours}h${minutes}min` : `${minutes}min`
}

/** A trip's counts of hard acceleration, hard braking and leaning; longer trips have more. */
export function counts({ path, id }: Trip) {
  // The last five characters of the id must be digits, or the counts become NaN. An id ending in
  // 00012 gives a spread of 5. With a path length of 60,000, each is 2, so the counts are 4
  // accelerations, 3 brakings and 3 leans.
  const spread = Number(id.slice(-5)) % 7
  const each = Math.round(path.length / 30_000)
  return {
    quickAccelCount: each + (spread % 3),
    quickDecelCount: each + (spread % 2),
    bkCount: each + (spread % 4),
  }
}

/** How far the rider leaned at most, in degrees. */
const leanOf = ({ id }: Trip) => 24 + (Number(id.slice(-5)) % 17)

/** The counted events of one alarm type, placed along the trip; 62467 is a launch from a standstill. */
function eventsOf(trip: Trip, warnType: number) {
  // Uses the same counts as tripRecord, so the alarm list is as long as the number shown with the
  // trip. Launches have no such number and come to 1 or 2. An unknown warnType yields an empty
  // list.
  const { quickAccelCount, quickDecelCount, bkCount } = counts(trip)
  const count = {
    62467: 1 + (quickAccelCount % 2),
    62469: quickAccelCount,
    62470: quickDecelCount,
    62471: bkCount,
  }[warnType]
  const track = trackOf(trip)
  return Array.from({ length: count ?? 0 }, (_, index) => {
    // Spreads the events evenly, shifts them by alarm type so that the types do not coincide, and
    // wraps at 1 so the index stays inside the track. For 62469 with a count of 3, the first event
    // lies at 1/4 + 1/12 = 1/3, which is point 33 of 100. Wrapping can put a later index earlier
    // in the trip.
    const place = ((index + 1) / ((count ?? 0) + 1) + (warnType % 7) / 12) % 1
    const { time, point } = track[Math.floor(place * track.length)]!
    const ejectionSeconds = 3 + (index % 3)
    return {
      id: `${trip.id}${warnType}${index}`,
      beginTime: timeText(time),
      beginTimeStr: timeText(time),
      endTimeStr: timeText(time + ejectionSeconds * SECOND),
      ejectionSeconds,
      nickName: trip.vehicle.nickName,
      carModelName: shortName(trip.vehicle.model),
      ...toPosition(point),
    }
  })
}

export function tripRecord(trip: Trip) {
  const { kilometres, seconds, speed } = totals([trip])
  const begin = toPosition(trip.path.at(0).point)
  return {
    id: trip.id,
    beginTimeStr: timeText(trip.start),
    endTimeStr: timeText(trip.end),
    mileageStr: kilometres.toFixed(2),
    avgSpeedStr: speed.toFixed(1),
    maxSpeed: Math.round(Math.max(...speedsOf(trip))),
    subRouteSecStr: lasting(seconds),
    ...counts(trip),
    address: trip.from,
    addressEnd: trip.to,
    ...begin,
  }
}

/**
 * Expects the trips of one day and at least one of them: with none, the date would be today and
 * the angle infinite. The largest lean is returned as a negative number, so leans of 27 and 35
 * give -35.
 */
export function dayRecord(rides: Trip[]) {
  const begin = dayjs(rides[0]?.start).startOf('day')
  return {
    beginDateStr: dateText(begin.valueOf()),
    beginDateUtc: begin.unix(),
    subRouteMileage: rounded(totals(rides).kilometres),
    subRouteMaxBodyTollAngle: -Math.max(...rides.map(leanOf)),
  }
}

/**
 * A trip belongs to the day it starts on, even if it ends after midnight. The map keeps insertion
 * order, so the days follow the order of the trips passed in.
 */
export function byDay(rides: Trip[]): Trip[][] {
  const days = new Map<string, Trip[]>()
  for (const trip of rides) {
    const day = dateText(trip.start)
    days.set(day, [...(days.get(day) ?? []), trip])
  }
  return [...days.values()]
}

/** The vehicle's trips within the requested time range. */
function chosen(call: RiderCall): { vehicle: Vehicle; rides: Trip[] } {
  const { createStartTime, createEndTime, startTime, endTime, vin, terminalId } = call.data
  const vehicle = ownVehicle(call, vin ?? terminalId)
  // The create names win over the plain ones when both are sent. A missing start reaches back to
  // the epoch, and a missing end means now.
  const [begin, end] = [asText(createStartTime ?? startTime), asText(createEndTime ?? endTime)]
  const from = begin ? dayjs(begin).valueOf() : 0
  const until = end ? dayjs(end).valueOf() : call.now
  return { vehicle, rides: trips(call.world).between(vehicle, from, until) }
}

export default answers({
  'POST /openApi/subRoute/app/v2/queryListByPage'(call) {
    const { rides } = chosen(call)
    const { list, ...rest } = page(rides, call.data)
    // A day that the page cuts in two still has its whole total.
    const days = byDay(rides).map((day) => ({
      ...dayRecord(day),
      subRouteList: day.filter((trip) => list.includes(trip)).map(tripRecord),
    }))
    // Drops days without a trip on this page. A day of four trips cut in the middle appears on
    // both pages, with two trips and the same total each time. The includes test above compares
    // objects, so page must hand back the very trips it was given.
    return { ...rest, list: days.filter(({ subRouteList }) => subRouteList.length) }
  },
  'POST /openApi/subRoute/app/v2/queryRouteStatList': (call) => {
    // Keyed by the same date text that the calendar loop looks up below.
    const ridden = new Map(byDay(chosen(call).rides).map((rides) => [dateText(rides[0]!.start), rides]))
    const first = dayjs(asText(call.data.createStartTime)).startOf('month')
    // One entry for each day of the month, whatever the end of the requested range. Days without
    // trips get a mileage of 0 and no lean angle.
    return Array.from({ length: first.daysInMonth() }, (_, index) => {
      const day = first.add(index, 'day')
      const rides = ridden.get(dateText(day.valueOf()))
      return rides
        ? dayRecord(rides)
        : { beginDateStr: dateText(day.valueOf()), beginDateUtc: day.unix(), subRouteMileage: 0 }
    })
  },
  'POST /openApi/subRoute/app/v1/queryRouteStat'(call) {
    const { vehicle, rides } = chosen(call)
    const { world, now } = call
    // Without a start time the totals cover the vehicle's whole life, deleted trips included.
    const all = totals(call.data.createStartTime ? rides : trips(world).withDeleted(vehicle))
    const month = totals(trips(world).between(vehicle, dayjs(now).startOf('month').valueOf(), now))
    // Seven times 24 hours back from now, not a calendar week.
    const week = totals(trips(world).between(vehicle, now - 7 * DAY, now))
    // The month's driving time changes its unit at one hour: 2700 seconds give '45min' and 5400
    // give '1.5h'.
    return {
      subRouteNum: all.count,
      subRouteMileage: rounded(all.kilometres),
      subRouteAvgSpeed: rounded(all.speed),
      subRouteSecStr: lasting(all.seconds),
      mileageThisMonth: rounded(month.kilometres),
      driveTimeThisMonth:
        month.seconds < 3600
          ? `${Math.round((month.seconds * SECOND) / MINUTE)}min`
          : `${rounded(month.seconds / 3600)}h`,
      mileageRecently7Days: rounded(week.kilometres),
      avgSpeedRecently7Days: rounded(week.speed),
      driveSecondsRecently7Days: week.seconds,
    }
  },
  'POST /openApi/subRoute/app/queryCarBindDaysAndMileage'(call) {
    const { vehicle } = chosen(call)
    // A day that has begun counts in full, so 36 hours are 2 days.
    const bindDays = Math.ceil((call.now - vehicle.boundSince) / DAY)
    return { bindDays, totalMileage: Math.trunc(totals(trips(call.world).withDeleted(vehicle)).kilometres) }
  },
  'POST /openApi/alarm/app/v1/queryEjectionAlarmByPage'(call) {
    const { rides } = chosen(call)
    const events = rides.flatMap((trip) => eventsOf(trip, asNumber(call.data.warnType)))
    // Sorted before paging, so the newest events come first across pages. The comparison is on
    // text and needs timeText to sort in time order.
    return page(
      events.sort((one, other) => other.beginTime.localeCompare(one.beginTime)),
      call.data,
    )
  },
  'POST /openApi/subRoute/app/v1/deleteById'({ data, rider, world }) {
    // Searches just the rider's own vehicles, so another rider's trip is refused as if it did not
    // exist.
    const own = vehicles(world)
      .of(rider)
      .flatMap((vehicle) => trips(world).of(vehicle))
    trips(world).delete(own.find(({ id }) => id === asText(data.id)) ?? refuse(500, '行程不存在'))
  },
  'POST /openApi/historytrack/queryHistoryTrackDetail'(call) {
    const vehicle = ownVehicle(call, call.data.carVin)
    const start = dayjs(asText(call.data.fromDateStr)).valueOf()
    // The trip is identified by its start, which must match to the millisecond.
    const trip = trips(call.world)
      .of(vehicle)
      .find((entry) => entry.start === start)
    const track = trip ? trackOf(trip) : []
    // Without a trip the track is empty and this is -Infinity, but then no point is compared with
    // it. Points that tie for the top speed are all flagged.
    const top = Math.max(...track.map((point) => point.speed))
    const listPoint = track.map(({ time, point, heading, speed, rev }) => ({
      ...toPosition(point),
      speed: speed.toFixed(1),
      dir: Math.round(heading),
      rev,
      dataTimeStr: timeText(time),
      ...(speed === top ? { maxSpeedFlag: 1, maxSpeed: Math.round(speed) } : {}),
    }))
    return { listPoint: listPoint.reverse() }
  },
})

export const situations: Situations = {
  'no trips yet': (world) => trips(world).clear(),
}

/** The current vehicle's latest trip, as its list would hand it over. */
export function latestTrip({ world, rider }: Scene) {
  // Needs a vehicle with at least one trip, so it cannot be combined with 'no trips yet'.
  const vehicle = vehicles(world).of(rider)[0]!
  const fenceData = tripRecord(trips(world).of(vehicle)[0]!)
  const { carVin, terminalId } = vehicle
  return { fenceData, carVin, terminalId, date: fenceData.beginTimeStr.slice(0, 10) }
}

const DETAIL = 'pages/baseInfo/itineraryDetails/itineraryDetails'
const detail = { messages: (scene: Scene) => ({ transmitData: latestTrip(scene) }) }
const reloaded = {
  name: 'after a reload',
  // Has no message from a previous page, so the trip's id and day travel in the query instead.
  query(scene: Scene) {
    const { fenceData, date } = latestTrip(scene)
    return { id: fenceData.id, day: date }
  },
}

export const examples: Examples = {
  'pages/home/userCar/pastTrip': [{}, { name: 'never ridden', situations: ['no trips yet'] }],
  'pages/home/servePage/courseList': { messages: (scene) => ({ getCarVin: latestTrip(scene) }) },
  'pages/home/userCar/ejectionList': { messages: (scene) => ({ setData: latestTrip(scene) }) },
  [DETAIL]: [detail, reloaded, { name: 'without a trip' }],
  'pages/baseInfo/share/preview': { ...detail, from: DETAIL, taps: ['trips.share'] },
}
