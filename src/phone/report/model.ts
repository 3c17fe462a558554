/*
 * Boils the loosely typed record of one ride report down to a single object with everything
 * already worked out. `readRideReport` first settles the days of the period, the riding level of
 * each date and the rankings, because the metrics, the hours and the calendar are derived from
 * them. The calendar then runs from the days through `monthsOf` to one `calendarMonth` per month,
 * each looking up its levels in the same map. The functions share no mutable state, so a call
 * depends only on its arguments.
 */
import dayjs from 'dayjs'
import { clamp } from '@/kit/clamp'
import { asRecord, asRecords, asText, type DataRecord } from '@/kit/data'
import { number, optionalNumber, partialRecord, texts } from '@/kit/fields'
import { identityCard } from './identity/cards'
import { type Days, quarterDays, type ReportPeriod } from './period'
import { bestCoreKey, rankGrid, readRankings } from './rankings'

/**
 * Has to leave out the fields that a source lacks: its results are spread over other figures in
 * `readRideReport`, where a key holding undefined would wipe out a figure found earlier.
 */
const readMetrics = partialRecord({
  totalMileageKm: optionalNumber,
  rideDays: optionalNumber,
  rideCount: optionalNumber,
  rideDurationMinutes: optionalNumber,
  longestRideKm: optionalNumber,
  maxSpeed: optionalNumber,
  maxLeanAngle: optionalNumber,
  leanCount: optionalNumber,
  dayRideCount: optionalNumber,
  nightRideCount: optionalNumber,
})

/**
 * Only a missing value becomes "--"; a zero is a real figure and shows as "0.0", or as "0" with
 * `fmtInt`.
 */
export const fmt = (value?: number): string => value?.toFixed(1) ?? '--'
export const fmtInt = (value?: number): string => value?.toFixed(0) ?? '--'

const MONTH_NAMES = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec']

/** A month in weeks that begin on Monday. `day` is 0 in the cells around it, and `lv` runs from 0 to 3. */
export function calendarMonth(yearMonth: string, dayMap: Map<string, number>) {
  const first = dayjs(`${yearMonth}-01`)
  // Day.js counts Sunday as 0, so Monday becomes 0 and Sunday 6. March 2026 begins on a Sunday: 6
  // cells before it plus 31 days make 37, hence 6 weeks.
  const offset = (first.day() + 6) % 7
  const weeks = Math.ceil((offset + first.daysInMonth()) / 7)
  const cells = Array.from({ length: weeks * 7 }, (_, index) => {
    // Indexes below the offset give negative steps and land in the month before; those past the
    // end land in the next. The comparison of months blanks both.
    const date = first.add(index - offset, 'day')
    if (date.month() !== first.month()) return { day: 0, lv: 0 }
    return { day: date.date(), lv: dayMap.get(date.format('YYYY-MM-DD')) ?? 0 }
  })
  return { month: first.month() + 1, monthEn: `${MONTH_NAMES[first.month()]}.`, cells }
}

function monthsOf([first, last]: Days): string[] {
  if (!first || !last) return []
  const start = dayjs(first).startOf('month')
  // Counted from the first of the starting month, since Day.js counts whole months only: April 20
  // to June 10 would otherwise miss June. Reversed days give an empty list, and a long span stops
  // after 12 months.
  const length = clamp(dayjs(last).diff(start, 'month') + 1, 0, 12)
  return Array.from({ length }, (_, index) => start.add(index, 'month').format('YYYY-MM'))
}

/** What marks a tag as one about the time of day, about distance, and about endurance. */
const SLOT_WORDS = [
  /时段|时间|昼夜|清晨|凌晨|上午|下午|晚上|夜骑|日骑/,
  /里程|距离|长途|短途|波动|远行|代步/,
  /时长|耐力|续航|久骑|持久|暴走/,
]

/** At most three tags, in the order of the slots. A slot that no tag fits takes the first one left. */
export function displayTags({ personalityTags, tags }: DataRecord) {
  // Nameless tags go before the cut to three, so they can't take the place of a named one.
  const remaining = asRecords(personalityTags)
    .filter(({ name }) => name)
    .slice(0, 3)
    .map(({ name, slogan, slogen, category, reason }) => ({
      title: asText(name),
      desc: asText(slogan || slogen),
      category: asText(category),
      reason: asText(reason),
    }))
  if (!remaining.length) {
    const titles = texts(tags).filter(Boolean).slice(0, 3)
    return titles.map((title) => ({ title, desc: '', category: '', reason: '' }))
  }
  return SLOT_WORDS.flatMap((words) => {
    // The words are sought in all four texts of a tag, so a reason alone can decide its slot.
    // `splice` takes the tag out, which keeps it from appearing twice; once none are left it adds
    // nothing.
    const index = remaining.findIndex((tag) => words.test(Object.values(tag).join(' ')))
    return remaining.splice(Math.max(index, 0), 1)
  })
}

const AVATAR_FIELDS = [
  'avatar',
  'avatarUrl',
  'headImg',
  'headImage',
  'avatarImage',
  'userAvatar',
  'userHeadImg',
  'photo',
]

function avatarOf(report: DataRecord): string {
  // The order is the priority: any filled field of the cover wins over all those of the report
  // itself, and these over the user's. Empty texts are passed over.
  const sources = [report.cover, report, report.user].map(asRecord)
  return asText(sources.flatMap((source) => AVATAR_FIELDS.map((field) => source[field])).find(Boolean))
}

/** Everything that the screens and the poster show of a report. */
export function readRideReport(report: DataRecord, period: ReportPeriod) {
  const [first, last] = [report.periodStartDate, report.periodEndDate].map((day) =>
    asText(day).trim().slice(0, 10),
  )
  // The given days count only as a pair; if either is missing, both come from the quarter.
  const days: Days = first && last ? [first, last] : quarterDays(period)
  const levels = asRecords(asRecord(report.heatmap).days)
  const dayMap = new Map(
    levels.map(({ date, level }) => [asText(date), clamp(Math.round(number(level)), 0, 3)]),
  )
  const rankings = readRankings(report)
  // Later sources win: rankings, then `periodMetrics`, then `overview`. With 44 rides in the
  // rankings and 45 in the overview, the result is 45.
  const metrics = {
    totalMileageKm: rankings?.of('mileage').value,
    rideDays: rankings?.of('rideDays').value,
    rideCount: rankings?.of('rideCount').value,
    rideDurationMinutes: rankings?.of('rideDuration').value,
    maxLeanAngle: rankings?.of('maxLeanAngle').value,
    leanCount: rankings?.of('leanCount').value,
    ...readMetrics(report.periodMetrics),
    ...readMetrics(report.overview),
  }
  // With a heat map, the ride days are the dates whose level is above 0, whatever the metrics say.
  return {
    days,
    metrics,
    hours: metrics.rideDurationMinutes === undefined ? undefined : metrics.rideDurationMinutes / 60,
    rideDays: dayMap.size ? [...dayMap.values()].filter(Boolean).length : metrics.rideDays,
    /** None for a report that doesn't tell on which days the rider rode. */
    calendarMonths: dayMap.size ? monthsOf(days).map((month) => calendarMonth(month, dayMap)) : [],
    displayTags: displayTags(report),
    rankings,
    rankGrid: rankGrid(report),
    bestCoreKey: bestCoreKey(report),
    identityCard: identityCard(report),
    avatar: avatarOf(report),
  }
}
export type RideReport = ReturnType<typeof readRideReport>
