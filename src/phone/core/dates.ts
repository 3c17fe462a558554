import dayjs from 'dayjs'
import utc from 'dayjs/plugin/utc'
import { serviceClock } from '@/kit/serviceTime'
import { t } from '@/kit/text'

dayjs.extend(utc)

type DayKind = 'day' | 'start' | 'end'

const DAY_SUFFIX: Record<DayKind, string> = { day: '', start: ' 00:00:00', end: ' 23:59:59' }

/** The day `days` after `base` (default today) as "YYYY-MM-DD", or that day's first or last second. */
export function getStartEndTimeByNum(days: number, kind: DayKind, base?: unknown): string {
  const start = base === undefined ? dayjs() : dayjs(getDateByTime(base))
  return start.add(days, 'day').format('YYYY-MM-DD') + DAY_SUFFIX[kind]
}

/** The first and last day of each range, as offsets from today. */
const RANGES: Record<string, (today: dayjs.Dayjs) => [first: number, last: number]> = {
  today: () => [0, 0],
  yesterday: () => [-1, -1],
  lastThreeDay: () => [-2, 0],
  theWeek: (today) => [-daysSinceMonday(today), 0],
  lastWeek: (today) => [-daysSinceMonday(today) - 7, -daysSinceMonday(today) - 1],
  theMonth: (today) => [1 - today.date(), 0],
  lastMonth: (today) => [1 - today.date() - today.subtract(1, 'month').daysInMonth(), -today.date()],
  recently7_hasToday: () => [-6, 0],
  recently7: () => [-7, -1],
  recently30: () => [-29, 0],
  recently31: () => [-30, 0],
  recently31_noToday: () => [-31, -1],
  recently90: () => [-89, 0],
  recently180: () => [-179, 0],
  recently365: () => [-365, 0],
}

const daysSinceMonday = (day: dayjs.Dayjs): number => (day.day() + 6) % 7

/**
 * The start and end of a named date range; empty strings for an unknown name.
 * @public
 */
export function quickTimeChangeByVal(range: string): [start: string, end: string] {
  const days = RANGES[range]?.(dayjs())
  return days ? [getStartEndTimeByNum(days[0], 'start'), getStartEndTimeByNum(days[1], 'end')] : ['', '']
}

/** Parses "YYYY-MM-DD[ HH:mm:ss]" as local time, which browsers don't do consistently, or a timestamp in ms. */
export function getDateByTime(time: unknown): Date {
  if (typeof time !== 'string' || !time) return new Date(time instanceof Date ? time : Number(time))
  const [date = '', clock, ...rest] = time.split(' ')
  const [year = 0, month = 0, day = 0] = date.split('-').map(Number)
  const [hours = 0, minutes = 0, seconds = 0] = clock && !rest.length ? clock.split(':').map(Number) : []
  return new Date(year, month - 1, day, hours, minutes, seconds)
}

/** Formats a time as "Today 08:05", "Yesterday 23:59" or "02-28 10:00". */
export function formatDate(time: string): string {
  const moment = dayjs(getDateByTime(time))
  const clock = moment.format('HH:mm')
  const now = dayjs(serviceClock())
  if (moment.isSame(now, 'day')) return `${t('app.courseList.text.today')} ${clock}`
  if (moment.isSame(now.subtract(1, 'day'), 'day')) return `${t('app.courseList.text.yestoday')} ${clock}`
  return moment.format('MM-DD HH:mm')
}

export function getDateByTimeStamp(time: dayjs.ConfigType, format: string): string {
  return dayjs(time).format(format)
}

/**
 * Formats a time in the zone that is `hours` ahead of UTC.
 * @public
 */
export function formatTimeZone(time: dayjs.ConfigType, hours: number, format: string): string {
  return dayjs.utc(time).add(hours, 'hour').format(format)
}

/**
 * Whether the day exists: "2025-02-30" doesn't.
 * @public
 */
export function isDateString(text: string): boolean {
  const date = dayjs(text)
  return date.isValid() && text.startsWith(date.format('YYYY-MM-DD'))
}
