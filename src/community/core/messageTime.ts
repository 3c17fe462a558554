import dayjs from 'dayjs'
import { presentTime } from '@/kit/presentTime'
import { t } from '@/kit/text'

/** Formats a message's time, given in Unix seconds: "下午3:05", "昨天 9:05" or the date; "" if unknown. */
export function formatNewTime(seconds: number): string {
  if (!seconds) return ''
  const time = dayjs(seconds * 1000)
  const daysAgo = dayjs(presentTime()).startOf('day').diff(time.startOf('day'), 'day')
  if (daysAgo === 0) return time.format(t(time.hour() < 12 ? 'time.morning' : 'time.afternoon'))
  if (daysAgo === 1) return time.format(t('time.yesterday'))
  if (daysAgo === 2) return time.format(t('time.dayBefore'))
  return time.format(t('time.date'))
}
