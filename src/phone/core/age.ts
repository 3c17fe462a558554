import { readServiceTime } from '@/kit/serviceTime'
import { t } from '@/kit/text'

// Our own texts: `Intl.RelativeTimeFormat` loads its locale data while the first screen waits.
const STEPS = [
  ['age.days', 24 * 60],
  ['age.hours', 60],
  ['age.minutes', 1],
] as const

/** A relative time such as "3 minutes ago"; "" for a missing or invalid time. */
export function ageText(time: string | undefined, now = Date.now()): string {
  const minutes = Math.floor((now - readServiceTime(time ?? '')) / 60_000)
  if (Number.isNaN(minutes)) return ''
  const step = STEPS.find(([, length]) => minutes >= length)
  if (!step) return t('common.justNow')
  return t(step[0], { n: Math.floor(minutes / step[1]) })
}
