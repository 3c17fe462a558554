import type { DayRouteStat } from '../model'

const LEAST_TOP_KM = 80

export const dayOfMonth = ({ beginDateStr }: DayRouteStat): number => Number(beginDateStr.split('-').at(-1))

/** The chart's ticks in km: equal steps from 0 to just above the longest day. */
export function chartTicks(days: DayRouteStat[]): number[] {
  const longest = Math.max(LEAST_TOP_KM, ...days.map(({ subRouteMileage = 0 }) => subRouteMileage))
  const step = Math.floor(longest / 5)
  return Array.from({ length: Math.floor(longest / step) + 2 }, (_, index) => index * step)
}

/** The day with this date, which a month may lack; otherwise the month's first. */
export function findDay(days: DayRouteStat[], ...dates: string[]): DayRouteStat | undefined {
  const found = dates.map((date) => days.find(({ beginDateStr }) => beginDateStr === date))
  return found.find(Boolean) ?? days[0]
}

/** What `findDay` will find in a month that has yet to load. */
export function likelyDate(month: string, ...dates: string[]): string {
  return dates.find((date) => date.startsWith(month)) ?? `${month}-01`
}
