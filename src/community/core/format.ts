import { isChinese } from '@/kit/text'

/** A word that stands alone, on a tab or as a heading: "points" → "Points". */
export const capitalized = (word: string): string => word.replace(/^./, (initial) => initial.toUpperCase())

/** A currency's name after an amount: "5 tokens", "1 token". */
export const unitAfter = (amount: number | string, name: string): string =>
  Number(amount) === 1 ? name.replace(/s$/, '') : name

/** Names in a row: "阿橘、老周", for an English reader with commas. */
export const joinNames = (names: string[]): string => names.join(isChinese.value ? '、' : ', ')

let segmenter: Intl.Segmenter | undefined

/** The segmenter is made on first use, because it loads locale data. */
const charactersOf = (text: string) => (segmenter ??= new Intl.Segmenter()).segment(text)

/** Truncates to `length` UTF-16 units, as the back-end counts, without splitting an emoji. */
export function cutText(text: string, length: number): string {
  if (text.length <= length) return text
  let end = 0
  for (const { index, segment } of charactersOf(text)) {
    if (index + segment.length > length) break
    end = index + segment.length
  }
  return text.slice(0, end)
}

/** Display width: a character outside Latin-1 counts as two. */
function widthOf(text: string): number {
  let width = 0
  for (let place = 0; place < text.length; place++) width += text.charCodeAt(place) > 0xff ? 2 : 1
  return width
}

/**
 * Truncates to a display width. "..." is appended only if the cut falls exactly on the limit; a wide character that
 * would cross the limit is dropped without it.
 */
export function cutString(text: string, limit = 36): string {
  if (widthOf(text) < limit) return text
  let cut = ''
  let width = 0
  for (const { segment } of charactersOf(text)) {
    width += widthOf(segment)
    if (width > limit) break
    cut += segment
    if (width === limit) return `${cut}...`
  }
  return cut
}

const CHINESE_STEPS = [
  { from: 100_000_000, suffix: '亿' },
  { from: 10_000, suffix: '万' },
]
const ENGLISH_STEPS = [
  { from: 1_000_000, suffix: 'M' },
  { from: 1_000, suffix: 'k' },
]

function shorten(value: number | string, round: (tenths: number) => number): string {
  const number = Number(value)
  const step = (isChinese.value ? CHINESE_STEPS : ENGLISH_STEPS).find(({ from }) => number >= from)
  return step ? `${round(number / (step.from / 10)) / 10}${step.suffix}` : String(value)
}

/** The units of counts that the back-end has shortened, such as "1.2W". */
const SENT_UNITS: Partial<Record<string, number>> = { K: 1_000, W: 10_000, B: 100_000_000 }

/** 12345 → "1.2万", for an English reader "12.3k". */
export function numFormat(value: number | string = ''): string {
  const text = String(value)
  const unit = SENT_UNITS[text.slice(-1).toUpperCase()]
  return shorten(unit ? Math.round(parseFloat(text) * unit) : value, Math.round)
}

/** Like `numFormat`, but rounds down: 19999 → "1.9万". */
export function numFormatLow(value: number | string = ''): string {
  return shorten(value, Math.floor)
}

/** Formats an amount: "12.50", or "12" if it is whole. A missing amount and the number 0 give "". */
export function price(value?: number | string | null | false): string {
  // Some amounts come with their thousands separated: "1,250.50".
  const amount = value ? parseFloat(String(value).replace(/,(?=\d{3})/g, '')) : NaN
  return Number.isNaN(amount) ? '' : amount.toFixed(2).replace('.00', '')
}

/** "¥12.50"; a text that isn't an amount stays. */
export const yuan = (value: number | string): string => `¥${price(value) || value}`

/** Milliseconds as "2026-05-01 09:00:00", the way the back-end writes times. */
export function dateFormat(time: number): string {
  const date = new Date(time)
  const [month, day, hour, minute, second] = [
    date.getMonth() + 1,
    date.getDate(),
    date.getHours(),
    date.getMinutes(),
    date.getSeconds(),
  ].map((part) => String(part).padStart(2, '0'))
  return `${date.getFullYear()}-${month}-${day} ${hour}:${minute}:${second}`
}

/** @public */
export const mindate = (time: number): string => dateFormat(time).slice(-8)

/** A count after the viewer's own like, follow or the like has changed from `was` to `is`. */
export const recount = (count: number, was: boolean, is = was): number =>
  Math.max(0, count + Number(is) - Number(was))
