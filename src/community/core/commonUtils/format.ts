import dayjs from 'dayjs'

/** How wide a text shows: everything beyond Latin counts twice. */
function widthOf(text: string): number {
  let width = 0
  for (let place = 0; place < text.length; place++) width += text.charCodeAt(place) > 0xff ? 2 : 1
  return width
}

/**
 * Cuts a text to a display width. Dots follow only where the cut falls exactly on the limit; a wide character that
 * would cross it is left out without them.
 */
export function cutString(text: string, limit = 36): string {
  if (widthOf(text) < limit) return text
  let cut = ''
  let width = 0
  for (const character of text) {
    width += widthOf(character)
    if (width > limit) break
    cut += character
    if (width === limit) return `${cut}...`
  }
  return cut
}

const STEPS = [
  { from: 100_000_000, suffix: 'b' },
  { from: 10_000, suffix: 'w' },
  { from: 1_000, suffix: 'k' },
]

function shorten(value: number | string, round: (tenths: number) => number): string {
  const number = Number(value)
  const step = STEPS.find(({ from }) => number >= from)
  return step ? `${round(number / (step.from / 10)) / 10}${step.suffix}` : String(value)
}

/** 12345 → "1.2w". Counts that the back-end has shortened already come as texts, such as "1.2W". */
export function numFormat(value: number | string = ''): string {
  const text = String(value)
  return /[WKB]/.test(text)
    ? text.replace(/[WKB]/g, (letter) => letter.toLowerCase())
    : shorten(value, Math.round)
}

/** The same without rounding up: 1999 → "1.9k". */
export function numFormatLow(value: number | string = ''): string {
  return shorten(value, Math.floor)
}

export function sizeFormat(bytes: number): string {
  if (bytes <= 1024) return `${bytes}B`
  const kilobytes = Math.round((bytes / 1024) * 10) / 10
  if (kilobytes <= 1024) return `${kilobytes.toFixed(1)}KB`
  return `${(Math.round((kilobytes / 1024) * 10) / 10).toFixed(1)}MB`
}

/** When a message came: "下午3:05", "昨天 9:05" or the date. Takes Unix seconds. */
export function formatNewTime(seconds: number): string {
  const time = dayjs(seconds * 1000)
  const daysAgo = dayjs().startOf('day').diff(time.startOf('day'), 'day')
  if (daysAgo === 0) return (time.hour() < 12 ? '上午' : '下午') + time.format('h:mm')
  if (daysAgo === 1) return time.format('昨天 H:mm')
  if (daysAgo === 2) return time.format('前天 H:mm')
  return time.format('YYYY年M月D日')
}

const POST_TYPES: Record<string, string> = {
  1: 'post',
  2: 'weibo',
  6: 'video',
  11: 'question',
  12: 'answer',
  20: 'move',
}

export function typeMap(id: number | string): string {
  return POST_TYPES[id] ?? ''
}

interface Row {
  id: number | string
  user?: { uid?: unknown }
  isOrphan?: boolean
}

/** A new page may repeat rows that have moved since the last one. Rows of deleted users go. */
export function unique<Entry extends Row>(rows: Entry[]): Entry[] {
  const seen = new Set<number>()
  return rows.filter(({ id, user, isOrphan }) => {
    const isRepeated = seen.has(Number(id))
    if (!Number.isNaN(Number(id))) seen.add(Number(id))
    return !isRepeated && !isOrphan && user?.uid !== null
  })
}
