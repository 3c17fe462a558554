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
