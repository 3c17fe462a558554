/*
 * Builds the quarterly ride report of a rider's vehicle from its trips. The handler works out the
 * quarter, fetches the trips within it and hands them to reportOf, which combines the figures of
 * metricsOf with a heatmap, fixed personality tags and rankings. The rankings compare with a
 * typical value by formula, not with other riders. A period without trips is answered with a
 * confirmation text before any figure is computed, which metricsOf depends on.
 */
import dayjs from 'dayjs'
import { asNumber, asText } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers } from '../frame'
import { dateText, lastQuarter, timeText } from '../world/time'
import { speedsOf, totals, type Trip, trips } from '../world/trips'
import { byDay, counts, dayRecord } from './trips'
import { confirmation, ownVehicle } from './vehicles'

const RIDERS = 12_846

/** Compares a figure with that of a typical rider. */
function rankEntry(value: number, typical: number) {
  // A value equal to the typical one gives a share of 0.5, rank 6423 and percentile 50. Twice the
  // typical value gives 8/9, so rank 1427 and a percentile of about 88.9. Math.max keeps the best
  // rank at 1 where rounding would give 0.
  const share = value ** 3 / (value ** 3 + typical ** 3)
  return { value, rank: Math.max(1, Math.round((1 - share) * RIDERS)), percentile: share * 100 }
}

/**
 * Needs at least one ride, since Math.max of an empty list is -Infinity.
 */
function metricsOf(rides: Trip[]) {
  const { kilometres, seconds, count } = totals(rides)
  // Only the starting hour decides: from 18:00 to midnight is night, and a start after midnight
  // counts as day.
  const nightRideCount = rides.filter(({ start }) => dayjs(start).hour() >= 18).length
  // The lean angle of a day record is negated, so the result is the largest lean on the negative
  // side.
  return {
    totalMileageKm: kilometres,
    rideDays: byDay(rides).length,
    rideCount: count,
    rideDurationMinutes: Math.round(seconds / 60),
    longestRideKm: Math.max(...rides.map(({ path }) => path.length / 1000)),
    maxSpeed: Math.max(...rides.map((trip) => Math.max(...speedsOf(trip)))),
    maxLeanAngle: Math.max(...byDay(rides).map((day) => -dayRecord(day).subRouteMaxBodyTollAngle)),
    leanCount: rides.reduce((sum, trip) => sum + counts(trip).bkCount, 0),
    dayRideCount: count - nightRideCount,
    nightRideCount,
  }
}

function reportOf(rides: Trip[], first: dayjs.Dayjs, last: dayjs.Dayjs) {
  const metrics = metricsOf(rides)
  const days = byDay(rides).map(dayRecord)
  // The shortest third of the riding days is level 1, the longest third level 3.
  const byDistance = days.toSorted((one, other) => one.subRouteMileage - other.subRouteMileage)
  // The level in the heatmap grows with the square of a day's place by distance: of ten riding
  // days the first five get level 1, the next three level 2 and the last two level 3.
  return {
    periodStartDate: dateText(first.valueOf()),
    periodEndDate: dateText(last.valueOf()),
    periodMetrics: metrics,
    heatmap: {
      days: byDistance.map(({ beginDateStr }, index) => ({
        date: beginDateStr,
        level: Math.ceil(((index + 1) / days.length) ** 2 * 3),
      })),
    },
    personalityTags: [
      {
        category: '时段',
        name: '晨光通勤家',
        slogan: '城市醒来之前，你已经出发',
        reason: '多数行程在上午九点前开始',
      },
      {
        category: '里程',
        name: '周末远行派',
        slogan: '平日攒下的向往，周末一次兑现',
        reason: '周末的里程明显长于工作日',
      },
      {
        category: '时长',
        name: '稳定续航者',
        slogan: '不疾不徐，一直在路上',
        reason: '每周都保持着骑行的节奏',
      },
    ],
    rankings: {
      participantVehicleCount: RIDERS,
      mileage: rankEntry(metrics.totalMileageKm, 700),
      rideDays: rankEntry(metrics.rideDays, 20),
      rideCount: rankEntry(metrics.rideCount, 45),
      rideDuration: rankEntry(metrics.rideDurationMinutes, 1200),
      maxLeanAngle: rankEntry(metrics.maxLeanAngle, 30),
      leanCount: rankEntry(metrics.leanCount, 130),
    },
    // Whoever rides often gets one of the eight rarest cards.
    identityCardId: 1 + (metrics.rideCount % (metrics.rideDays > 25 ? 8 : 55)),
  }
}

export default answers({
  'GET /openApi/ride-report/getReport'(call) {
    const vehicle = ownVehicle(call, call.data.terminalId)
    const { year, period } = lastQuarter(call.now)
    const reportYear = asText(call.data.reportYear) || year
    const reportQuarter = asText(call.data.reportQuarter) || period
    // The quarter is a letter followed by its number. For Q3 this adds (3 - 1) * 3 = 6 months to
    // January, so first is 1 July and last, two months on, the end of September.
    const first = dayjs(`${reportYear}-01-01`).add((asNumber(reportQuarter.slice(1)) - 1) * 3, 'month')
    const last = first.add(2, 'month').endOf('month')
    // A quarter that hasn't ended yet yields no rides, so it gets the same answer as one without
    // trips.
    const rides = last.isBefore(call.now)
      ? trips(call.world).between(vehicle, first.valueOf(), last.valueOf())
      : []
    if (!rides.length) return confirmation('该周期暂无骑行记录')

    // Its texts are translated on the way out, which they wouldn't be inside JSON text.
    const reportJson = reportOf(rides, first, last)
    // The creation time lies three hours after the last moment of the quarter, so it falls on the
    // first day of the next one.
    const createTime = timeText(last.add(3, 'hour').valueOf())
    return {
      carVin: vehicle.carVin,
      reportType: 'QUARTERLY',
      reportYear,
      reportQuarter,
      createTime,
      reportJson,
    }
  },
})

function query({ world }: Scene) {
  const { year, period } = lastQuarter(world.now)
  return { reportYear: year, reportQuarter: period }
}

export const examples: Examples = {
  'pages/ridingReport/ridingReport': { query },
  'pages/popup/ridingReportPopup': {
    messages: ({ origin, world }) => ({
      'ridingReportPopup:setData': {
        data: [{ src: `${origin}/sandbox/posters/report.svg`, url: 'latest', ...lastQuarter(world.now) }],
      },
    }),
  },
}
