/*
 * Turns a date text into the columns of a picker, and picked numbers back into a text.
 * `dateWheels` works from the largest unit to the smallest, because each range depends on the
 * values already settled: year and month decide the days. `dateText` writes its numbers in the
 * order of the format.
 */
import { clamp } from '@/kit/clamp'
import { t } from '@/kit/text'
import '@/kit/texts'

export type DateFormat = 'yyyy' | 'yyyy-MM' | 'yyyy-MM-dd' | 'yyyy-MM-dd HH:mm' | 'HH:mm'

interface Part {
  mark: string
  text: string
  least: number
  most: (earlier: number[]) => number
}

/**
 * Day 0 of a month is the last day of the one before: `daysOf(2024, 2)` asks for March 0 and gives
 * 29.
 */
const daysOf = (year = 2000, month = 1) => new Date(year, month, 0).getDate()

const PARTS: Part[] = [
  { mark: 'yyyy', text: 'kit.year', least: 1, most: () => 9999 },
  { mark: 'MM', text: 'kit.month', least: 1, most: () => 12 },
  { mark: 'dd', text: 'kit.day', least: 1, most: ([year, month]) => daysOf(year, month) },
  { mark: 'HH', text: 'kit.hour', least: 0, most: () => 23 },
  { mark: 'mm', text: 'kit.minute', least: 0, most: () => 59 },
]

export interface DateWheel {
  /** The numbers that this wheel offers. */
  from: number
  to: number
  rows: string[]
  value: number
}

const numbersIn = (text: string) => (text.match(/\d+/g) ?? []).map(Number)

/** The wheels that show the date `text`, clamped between `min` and `max`. */
export function dateWheels(format: DateFormat, text: string, min: string, max: string): DateWheel[] {
  const parts = PARTS.filter(({ mark }) => format.includes(mark))
  const [wanted, lowest, highest] = [text, min, max].map(numbersIn)
  const values: number[] = []
  let atMin = true
  let atMax = true

  return parts.map((part, place) => {
    const from = Math.max(part.least, (atMin && lowest?.[place]) || part.least)
    const most = part.most(values)
    const to = Math.max(from, Math.min(most, (atMax ? highest?.[place] : undefined) ?? most))
    const value = clamp(wanted?.[place] ?? from, from, to)
    values.push(value)
    // A bound limits the next wheel only while the values so far equal it. With min 2024-03-10,
    // the text 2024-01-20 is raised to month 3, so days start at 10 and 20 stays.
    atMin &&= value === lowest?.[place]
    atMax &&= value === highest?.[place]
    const rows = Array.from({ length: to - from + 1 }, (_, index) => t(part.text, { n: pad(from + index) }))
    return { from, to, rows, value }
  })
}

export function dateText(format: DateFormat, values: number[]): string {
  let place = 0
  return format.replace(/[a-zA-Z]+/g, () => pad(values[place++] ?? 0))
}

const pad = (number: number) => String(number).padStart(2, '0')
