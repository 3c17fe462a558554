import { asRecord, asText } from '@/kit/data'
import { readServiceTime } from '@/kit/serviceTime'

/** The race back-end names one field in many ways: these take the first of the values that is set. */
export const firstText = (...values: unknown[]): string => asText(values.find(Boolean)).trim()

/** A picture comes as an address or as a file record. */
export function firstImage(...values: unknown[]): string {
  const value = values.find(Boolean)
  const { url, fileUrl } = asRecord(value)
  return firstText(url, fileUrl, value)
}

/** An address may contain commas itself. */
const joint = (text: string) => (/^\s*https?:/i.test(text) ? /,(?=\s*https?:)/i : ',')

/** Pictures come as a list, or joined by commas. */
export function imageList(value: unknown): string[] {
  const entries: unknown[] = Array.isArray(value)
    ? value
    : typeof value === 'string'
      ? value.split(joint(value))
      : [value]
  return entries.map((entry) => firstImage(entry)).filter(Boolean)
}

/** In ms; NaN when it is missing or invalid, so that it fails every comparison. */
export const timeOf = (value: unknown): number =>
  typeof value === 'number' ? value : readServiceTime(asText(value))

export type RaceStatus = 'completed' | 'ongoing' | 'upcoming'

const STATUS_WORDS: [RaceStatus, RegExp][] = [
  ['completed', /^(completed|finished|ended|已完成|已结束)$/i],
  ['ongoing', /^(ongoing|running|live|进行中)$/i],
  ['upcoming', /^(upcoming|pending|即将开始|未开始)$/i],
]

/** By its word, or else by the dates. An end without a time of day includes that day. */
export function statusOf(word: string, start: string, end: string, now: number): RaceStatus {
  const named = STATUS_WORDS.find(([, words]) => words.test(word))
  if (named) return named[0]
  if (timeOf(end.length === 10 ? `${end} 23:59:59` : end) < now) return 'completed'
  return timeOf(start) <= now ? 'ongoing' : 'upcoming'
}

/** "2026.03.06 – 2026.10.18" */
export function periodText(start: string, end: string, given = ''): string {
  const days = [start, end].filter(Boolean).map((time) => time.slice(0, 10).replaceAll('-', '.'))
  return (days.join('~') || given).replace(/\s/g, '').replaceAll('~', ' – ')
}
