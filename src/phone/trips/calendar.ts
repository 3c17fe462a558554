import dayjs from 'dayjs'
import { isChinese, t } from '@/kit/text'

/** Local times, "YYYY-MM-DD HH:mm:ss". */
export type TimeRange = readonly [start: string, end: string]

export const today = (): string => dayjs().format('YYYY-MM-DD')
export const thisMonth = (): string => dayjs().format('YYYY-MM')

/** The "HH:mm" of a local time. */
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
  if (dayjs().isSame(day, 'day')) return t('app.courseList.text.today')
  if (dayjs().subtract(1, 'day').isSame(day, 'day')) return t('app.courseList.text.yestoday')
  return dateLabel(day)
}
