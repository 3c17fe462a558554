import type { Destination } from '@/community/core/navigation'
import { isBalanceTopUp, type Order, PayReturnRoute } from './order'

// Where the cashier sends the member. In each function the first rule that matches decides.

const { points, pointsShop, column, activity, topUp, board, question, onlooker, box, fortune } =
  PayReturnRoute

const MEMBER_CENTRE: Destination = { url: '/packageB/member/member-center' }
const FORTUNE: Destination = { url: '/packageD/blind-box/luck' }
const POINTS_SHOP: Destination = { url: '/packageC/points/index' }

/** `opener` is that of `CashierOrder`. */
export const topUpPage = (opener: string) =>
  ({ url: '/packageB/wallet/recharge', query: { opener: opener || undefined } }) satisfies Destination

const boardPage = ({ fid }: Order): Destination => ({ url: '/packageA/forum-detail/index', query: { fid } })

const boxPage = ({ boxId }: Order, orderId?: string): Destination => ({
  url: '/packageD/blind-box/detail',
  query: { id: boxId, orderId },
})

const mallOrder = ({ orderId, type }: Order): Destination => ({
  url: '/packageB/order/detail',
  query: { id: orderId, type },
})

const columnOrder = (order: Order): Destination => ({
  ...mallOrder(order),
  url: '/packageC/columnsOrder/detail',
})

const resultPage = ({ orderId, type, productId, opentype }: Order): Destination => ({
  url: '/packageB/pay/pay_success',
  query: { midKey: orderId, type, productId, opentype },
})

/** A box or a fortune is revealed on its own page. */
function revealOrResult(order: Order): Destination {
  if (order.toPage === box) return boxPage(order, order.orderId)
  if (order.toPage === pointsShop)
    return { url: '/packageC/points-order/detail', query: { id: order.orderId } }
  return order.toPage === fortune ? { ...FORTUNE, query: { order_id: order.orderId } } : resultPage(order)
}

function featurePage({ type, toPage, opener }: Order, is_column: boolean): Destination | undefined {
  if (type === 'book') return { url: '/packageC/bookShelf/myBuy', query: { is_column: Number(is_column) } }
  if (type === 'member') return MEMBER_CENTRE
  return toPage === topUp ? topUpPage(opener) : undefined
}

export function afterWeChatPaid(order: Order, is_column: boolean): Destination {
  return featurePage(order, is_column) ?? (order.toPage === board ? boardPage(order) : revealOrResult(order))
}

export function afterAlipayPaid(order: Order, is_column: boolean): Destination {
  return featurePage(order, is_column) ?? revealOrResult(order)
}

/** After paying with the balance or with tokens. */
export function afterWalletPaid(order: Order): Destination {
  const { toPage, fid } = order
  if (toPage === board) return boardPage(order)
  if (toPage === onlooker) return { url: '/packageA/post-page/post-page', query: { id: fid } }
  if (toPage !== question) return revealOrResult(order)
  return fid
    ? { url: '/packageA/forum-detail/normal', query: { fid } }
    : { url: '/packageA/ucard/ucard', query: { forumType: 12 } }
}

/** After a payment through WeChat or Alipay failed or was given up. */
export function afterFailure(order: Order): Destination {
  const { type, toPage, id, opener } = order
  if (type === 'book') return columnOrder(order)
  if (type === 'member') return MEMBER_CENTRE
  if (toPage === topUp) return topUpPage(opener)
  if (toPage === pointsShop) return POINTS_SHOP
  if (type === 'points') return { url: '/packageC/points-goods/detail', query: { id } }
  if (type === 'event') return { url: '/packageC/activity/detail', query: { id } }
  if (toPage === board) return boardPage(order)
  if (toPage === box) return boxPage(order)
  return toPage === fortune ? FORTUNE : mallOrder(order)
}

export const asksBeforeLeaving = ({ orderId, source, toPage }: Order): boolean =>
  orderId !== '' && source !== 'orderList' && toPage !== points

/** After the member confirmed leaving the order unpaid. Without a destination the cashier goes back. */
export function afterGivingUp(order: Order): { to?: Destination; cancels?: boolean } {
  if (isBalanceTopUp(order)) return { to: topUpPage(order.opener) }
  switch (order.toPage) {
    case column:
      return { to: columnOrder(order) }
    case board:
      return { to: boardPage(order) }
    case activity:
      return { to: { url: '/packageC/activity/apply', query: { id: order.id } } }
    case question:
    case onlooker:
      return { cancels: true }
    case box:
      return { to: boxPage(order), cancels: true }
    case fortune:
      return { to: FORTUNE, cancels: true }
    case pointsShop:
      return { to: POINTS_SHOP }
    default:
      return { to: mallOrder(order) }
  }
}

/** The storage key under which the next page looks for the order's `successTip`. */
export function successTipKey({ toPage }: Order): string | undefined {
  const keys: Record<number, string> = {
    [question]: 'postSendMessage',
    [box]: 'boxAmaze',
    [fortune]: 'luckPaySuccessTip',
  }
  return keys[toPage]
}
