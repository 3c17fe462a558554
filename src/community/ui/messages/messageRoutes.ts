/*
 * Turns a message's `route` into a destination and opens it. The table holds one function for each
 * known route, which takes from the message just the id that its page needs; the handler finds the
 * function, calls it and hands the result to `routerTo`.
 */
import { type Destination, routerTo } from '@/community/core/navigation'

/** Where a message leads. */
export interface MessageTarget {
  route: string
  thread_id: string
  link_id: string
}

const targets: Record<string, (message: MessageTarget) => Destination> = {
  thread: ({ thread_id }) => ({ url: '/packageA/post-page/post-page', query: { id: thread_id } }),
  reply: ({ thread_id }) => ({ url: '/packageA/post-page/post-page', query: { id: thread_id } }),
  store_order: ({ link_id }) => ({ url: '/packageB/order/detail', query: { id: link_id } }),
  shop_order: () => ({ url: '/packageC/points-record/index' }),
  promotion_center: () => ({ url: '/packageB/promotion-center/index' }),
  my: () => ({ url: '/pages/user/index' }),
  promotion_order: () => ({ url: '/packageB/promotion-center/order-detail' }),
  certification_details: ({ link_id }) => ({ url: '/packageC/renzheng/detail', query: { id: link_id } }),
  cash_out: () => ({ url: '/packageB/promotion-center/cash-record' }),
  column_details: ({ link_id }) => ({
    url: '/packageC/columnsDetails/columnsDetails',
    query: { id: link_id },
  }),
  promotion_team: () => ({ url: '/packageB/promotion-center/my-team' }),
}

/** Opens the page that a message links to; without one, `fallback` if it is given. */
export async function messageRouteHandler(message: MessageTarget, fallback?: Destination): Promise<void> {
  // `Object.hasOwn` limits the lookup to the table's own entries. A route named "toString" would
  // otherwise find the method that every object inherits, and what that returns would pass for a
  // destination instead of leading to `fallback`.
  const target = Object.hasOwn(targets, message.route) ? targets[message.route]?.(message) : fallback
  if (target) await routerTo(target)
}
