import type { EventCategory, EventQuery } from '@/community/api/events'

export interface FilterOption {
  /** A text key. */
  title: string
  value: string
}

const option = (title: string, value: string): FilterOption => ({ title: `activities.${title}`, value })

/** By the field that they fill. The first option of each is its default. */
export const RANGES = {
  price: [option('all', ''), option('paid', 'pay'), option('free', 'free')],
  type: [option('all', '-1'), option('online', '0'), option('onSite', '1')],
  order_type: [
    option('filter.order_type', ''),
    option('newest', 'time'),
    option('mostViewed', 'view'),
    option('mostJoined', 'enroll'),
  ],
}
export type Range = keyof typeof RANGES

/** What has been chosen since the last reset. */
export type Filters = Partial<Record<Range, FilterOption>> & { category?: EventCategory }

export const queryOf = ({ category, price, type, order_type }: Filters): EventQuery => ({
  cate_id: category?.id ?? '',
  price: price?.value ?? '',
  type: type?.value ?? '-1',
  order_type: order_type?.value ?? '',
})
