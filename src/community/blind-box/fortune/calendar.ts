import dayjs from 'dayjs'
import { LunarDay, LunarMonth, LunarYear, SolarDay, SolarMonth } from 'tyme4ts'
import { clamp } from '@/kit/clamp'
import { isChinese, t } from '@/kit/text'

// A birthday on four wheels: year, month, day and hour. `places` are the rows that they stand on.

export const FIRST_YEAR = 1940

/** The twelve double hours, the first from 23:00. */
const BRANCHES = [...'子丑寅卯辰巳午未申酉戌亥']

export interface Birthday {
  text: string
  /** On the solar calendar, with the hour if it is known: "1988-10-17 23". */
  date: string
}

const pad = (figure: number): string => String(figure).padStart(2, '0')
const count = (length: number): number[] => Array.from({ length }, (_, index) => index)
const firstHourOf = (branch: number): number => (2 * branch + 23) % 24

const monthsOf = (year: number, isLunar: boolean): (LunarMonth | SolarMonth)[] =>
  isLunar
    ? LunarYear.fromYear(year).getMonths()
    : count(12).map((index) => SolarMonth.fromYm(year, index + 1))

function monthName(month: LunarMonth | SolarMonth): string {
  const isLunar = month instanceof LunarMonth
  if (isLunar && isChinese.value) return month.getName()
  if (!isLunar && !isChinese.value) return dayjs(new Date(2000, month.getMonth() - 1)).format('MMM')
  return t(isLunar && month.isLeap() ? 'fortune.leapMonth' : 'fortune.month', { n: month.getMonth() })
}

/** The wheels' rows. A place beyond the end of a shorter month or year moves to its last row. */
export function wheelsAt(
  [yearPlace = 0, monthPlace = 0, dayPlace = 0, hourPlace = 0]: number[],
  isLunar: boolean,
) {
  const year = FIRST_YEAR + yearPlace
  const months = monthsOf(year, isLunar)
  const monthIndex = clamp(monthPlace, 0, months.length - 1)
  const month = months[monthIndex] ?? SolarMonth.fromYm(year, 1)
  const dayIndex = clamp(dayPlace, 0, month.getDayCount() - 1)
  const isTraditional = isLunar && isChinese.value

  const hours = BRANCHES.map((name, branch) =>
    isTraditional ? `${name}时` : `${pad(firstHourOf(branch))}-${pad(firstHourOf(branch + 1))}`,
  )
  return {
    places: [yearPlace, monthIndex, dayIndex, hourPlace],
    columns: [
      count(new Date().getFullYear() - FIRST_YEAR + 1).map((index) =>
        t('fortune.year', { n: FIRST_YEAR + index }),
      ),
      months.map(monthName),
      count(month.getDayCount()).map(
        (index) => (isTraditional && LunarDay.NAMES[index]) || t('fortune.dayOfMonth', { n: index + 1 }),
      ),
      [t('fortune.unknownHour'), ...hours],
    ],
    day:
      month instanceof LunarMonth
        ? LunarDay.fromYmd(year, month.getMonthWithLeap(), dayIndex + 1).getSolarDay()
        : SolarDay.fromYmd(year, month.getMonth(), dayIndex + 1),
  }
}

/** The places of the same day on the other calendar. */
export function convert(places: number[], toLunar: boolean): number[] {
  const { day } = wheelsAt(places, !toLunar)
  const lunar = day.getLunarDay()
  const [year, month, dayOfMonth] = toLunar
    ? [lunar.getYear(), lunar.getLunarMonth().getIndexInYear(), lunar.getDay()]
    : [day.getYear(), day.getMonth() - 1, day.getDay()]
  return [
    clamp(year, FIRST_YEAR, new Date().getFullYear()) - FIRST_YEAR,
    month,
    dayOfMonth - 1,
    places[3] ?? 0,
  ]
}

/**
 * The places after the wheels were turned. A lunar year may have a leap month, after which the others stand a row lower, so
 * another year keeps the month itself.
 */
export function turn(before: number[], after: number[], isLunar: boolean): number[] {
  const [year = 0, monthPlace = 0, ...rest] = after
  if (!isLunar || year === before[0]) return after
  const month = monthsOf(FIRST_YEAR + (before[0] ?? 0), isLunar)[monthPlace]?.getMonth()
  const months = monthsOf(FIRST_YEAR + year, isLunar)
  return [year, months.findIndex((other) => other.getMonth() === month), ...rest]
}

export function birthdayAt(chosen: number[], isLunar: boolean): Birthday {
  const { columns, places, day } = wheelsAt(chosen, isLunar)
  const hourPlace = places[3] ?? 0
  const rows = columns.slice(0, hourPlace ? 4 : 3).map((column, index) => column[places[index] ?? 0])
  const date = `${day.getYear()}-${pad(day.getMonth())}-${pad(day.getDay())}`
  return {
    text: [t(isLunar ? 'fortune.lunar' : 'fortune.solar'), ...rows].join(' '),
    date: hourPlace ? `${date} ${pad(firstHourOf(hourPlace - 1))}` : date,
  }
}
