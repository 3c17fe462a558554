import { routerTo } from '@/community/core/navigation'

/** Where a message leads. */
export interface MessageTarget {
  route: string
  thread_id: string
  link_id: string
}

const targets: Record<string, (message: MessageTarget) => string> = {
  thread: ({ thread_id }) => `/packageA/post-page/post-page?id=${thread_id}`,
  reply: ({ thread_id }) => `/packageA/post-page/post-page?id=${thread_id}`,
  store_order: ({ link_id }) => `/packageB/order/detail?id=${link_id}`,
  shop_order: () => '/packageC/points-record/index',
  promotion_center: () => '/packageB/promotion-center/index',
  my: () => '/pages/user/index',
  promotion_order: () => '/packageB/promotion-center/order-detail',
  certification_details: ({ link_id }) => `/packageC/renzheng/detail?id=${link_id}`,
  cash_out: () => '/packageB/promotion-center/cash-record',
  column_details: ({ link_id }) => `/packageC/columnsDetails/columnsDetails?id=${link_id}`,
  promotion_team: () => '/packageB/promotion-center/my-team',
}

/** Opens the page that a message links to, if it has one. */
export async function messageRouteHandler(message: MessageTarget): Promise<void> {
  const target = Object.hasOwn(targets, message.route) && targets[message.route]
  if (target) await routerTo({ url: target(message) })
}
