import dayjs from 'dayjs'
import { getLanguage, t } from '@/kit/text'

const STEPS = [
  ['day', 24 * 60],
  ['hour', 60],
  ['minute', 1],
] as const

/** A relative time such as "3 minutes ago"; "" for a missing or invalid time. */
export function ageText(time: string | undefined, now = Date.now()): string {
  const minutes = Math.floor((now - dayjs(time || NaN).valueOf()) / 60_000)
  if (Number.isNaN(minutes)) return ''
  const step = STEPS.find(([, length]) => minutes >= length)
  if (!step) return t('common.justNow')
  return new Intl.RelativeTimeFormat(getLanguage()).format(-Math.floor(minutes / step[1]), step[0])
}
