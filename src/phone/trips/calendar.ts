import dayjs from 'dayjs'
import { serviceClock } from '@/kit/serviceTime'
import { isChinese, t } from '@/kit/text'

/** Times of the service, "YYYY-MM-DD HH:mm:ss". */
export type TimeRange = readonly [start: string, end: string]

const now = () => dayjs(serviceClock())

export const today = (): string => now().format('YYYY-MM-DD')
export const thisMonth = (): string => now().format('YYYY-MM')

/** The "HH:mm" of such a time. */
export const clockOf = (time: string): string => time.slice(11, 16)

export function dayRange(first: string, last = first): TimeRange {
  return [`${first} 00:00:00`, `${last} 23:59:59`]
}

export function monthRange(month: string): TimeRange {
  return dayRange(`${month}-01`, `${month}-${dayjs(`${month}-01`).daysInMonth()}`)
}

export function isLongerThanMonth([start, end]: TimeRange): boolean {
  return dayjs(start).add(1, 'month').isBefore(end)
}

/** The last day to offer for a new first one: as before, or a month on if that would be too far away. */
export function lastDayFor(first: string, lastBefore: string): string {
  if (!isLongerThanMonth(dayRange(first, lastBefore))) return lastBefore
  return dayjs(first).add(1, 'month').subtract(1, 'day').format('YYYY-MM-DD')
}

/** January to December of a month's year, as "YYYY-MM". */
export function monthsOfYear(month: string): string[] {
  return Array.from({ length: 12 }, (_, index) => `${month.slice(0, 4)}-${`${index + 1}`.padStart(2, '0')}`)
}

/** The picked month, then the others of its year backwards. In this year they begin with the later of it and today. */
export function pastMonths(picked: string, current = thisMonth()): string[] {
  const isThisYear = picked.slice(0, 4) === current.slice(0, 4)
  const others = monthsOfYear(picked).filter((month) => !isThisYear || month <= current || month < picked)
  return [picked, ...others.filter((month) => month !== picked).reverse()]
}

export function monthName(month: string): string {
  return dayjs(`${month}-01`).format(isChinese.value ? 'M月' : 'MMM.')
}

export function dateLabel(day: string): string {
  return day ? dayjs(day).format(t('app.courseList.text.mdd')) : '--'
}

/** "Today", "Yesterday", or the date with its weekday. */
export function dayLabel(day: string): string {
  if (now().isSame(day, 'day')) return t('app.courseList.text.today')
  if (now().subtract(1, 'day').isSame(day, 'day')) return t('app.courseList.text.yestoday')
  return dateLabel(day)
}
