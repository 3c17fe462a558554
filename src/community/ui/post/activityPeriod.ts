import dayjs from 'dayjs'
import type { ActivityEvent } from '@/community/api/records/event'

/** "05.10-05.12", or within one day "05.10 09:00-12:00". Times that can't be read stay as they came. */
export function shortPeriodOf({ start_time, end_time }: ActivityEvent): string {
  const [start, end] = [dayjs(start_time), dayjs(end_time)]
  if (!start.isValid() || !end.isValid()) return `${start_time}-${end_time}`
  return start.isSame(end, 'day')
    ? `${start.format('MM.DD HH:mm')}-${end.format('HH:mm')}`
    : `${start.format('MM.DD')}-${end.format('MM.DD')}`
}
