import dayjs from 'dayjs'

export const SECOND = 1000
export const MINUTE = 60 * SECOND
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

/** "2025-06-01 08:30:00", as the back-ends write times. */
export function timeText(time: number): string {
  return dayjs(time).format('YYYY-MM-DD HH:mm:ss')
}

export function dateText(time: number): string {
  return dayjs(time).format('YYYY-MM-DD')
}

/** When something that begins now and lasts some days ends: late on its last day. */
export function lastMoment(start: number, days: number): number {
  return dayjs(start).add(days, 'day').endOf('day').valueOf()
}

/** The last quarter that has ended, which the ride report is about. */
export function lastQuarter(now: number): { year: string; period: string } {
  const day = dayjs(now).subtract(3, 'month')
  return { year: `${day.year()}`, period: `Q${Math.floor(day.month() / 3) + 1}` }
}
