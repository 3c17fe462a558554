import { asText } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { dataOf, entriesOf, http, infoOf, required, rowsOf } from '@/community/core/http'
import type { Id, PageQuery } from './arguments'
import { placedOrder, stateBy } from './placedOrders'
import { titleText } from './records/kinds'
import { readCartItem, readMallOrder, readOrderQuote } from './records/order'
import type { NewReview } from './records/product'

/** A quantity of one specification. `plan` is the index of its price plan. */
export type ChosenGoods = { productId: Id; unique?: string; num: Id; plan?: Id }

export const setCart = (goods: ChosenGoods) =>
  http.change('/ebapi/auth_api/set_cart', goods, 'once').then(dataOf(({ cartId }) => asText(cartId)))

export const getCartList = () => http.get('/ebapi/auth_api/get_cart_list').then(rowsOf(readCartItem))

export const changeCartNum = (cartId: string, cartNum: number) =>
  http.change('/ebapi/auth_api/change_cart_num', { cartId, cartNum }, 'harmless').then(infoOf)

/** `ids` are joined by commas. */
export const removeCart = (ids: string) =>
  http.change('/ebapi/auth_api/remove_cart', { ids }, 'harmless').then(infoOf)

/** What is bought: lines of the cart, or goods chosen on their page. It is also the query of the confirmation page. */
export type Purchase = Partial<ChosenGoods> & {
  cartIds?: string
  secKillId?: string
  isGroup?: Id
  combinationId?: string
  /** The team to join; without it a group buy opens a new one. */
  pinkId?: string
}

export interface Discounts {
  couponId: string
  useIntegral: boolean
}

export const quoteOrder = (query: Purchase & Discounts) =>
  http.post('/ebapi/auth_api/confirm_order', query).then(required(dataOf(readOrderQuote)))

interface NewOrder extends Discounts {
  /** The buyer's own, for `findOrderByKey`. */
  key: string
  addressId: string
  mark: string
  /** The amount and the points that the buyer has seen. The back-end refuses if its own differ. */
  payPrice: string
  payPoints: number
}

/** Resolves with the order number. */
export const createMallOrder = (order: Purchase & NewOrder) =>
  http
    .change('/ebapi/auth_api/create_order', order, { once: { ...order, key: '' } })
    .then(placedOrder(({ order_id }) => asText(order_id), stateBy(getOrder)))

/** The order that `createMallOrder` has made with this key, if it has. */
export const findOrderByKey = (key: string) =>
  http
    .post('/ebapi/auth_api/find_order', { key })
    .then(dataOf((data) => (data.order_id ? readMallOrder(data) : undefined)))

/** `type` is an `OrderStage`, or "refund" for both stages of one. */
export const getOrderList = (query: PageQuery & { type?: number | 'refund' }) =>
  http.get('/ebapi/user_api/get_user_order_list', query).then(rowsOf(readMallOrder))

export const getOrder = (uni: string) =>
  http.post('/ebapi/user_api/get_order', { uni }).then(dataOf(readMallOrder))

/** The oldest step first. */
export const getTrace = (uni: string) =>
  http.get('/ebapi/user_api/express', { uni }).then(rowsOf(record({ AcceptTime: text, AcceptStation: text })))

export const cancelOrder = (uni: string) =>
  http.change('/ebapi/user_api/cancel_order', { uni }, 'once').then(infoOf)
export const receiveOrder = (uni: string) =>
  http.change('/ebapi/user_api/user_take_order', { uni }, 'once').then(infoOf)
export const removeOrder = (uni: string) =>
  http.change('/ebapi/user_api/user_remove_order', { uni }, 'once').then(infoOf)

// The text names the wish: who chooses other stars or another reason after a lost answer still means the same one.

export const reviewOrderLine = (review: NewReview & { uni: string; unique: string }) => {
  const { uni, unique, content } = review
  return http
    .change('/ebapi/user_api/user_comment_product', review, { once: { uni, unique, content } })
    .then(infoOf)
}

export const getRefundReasons = () => http.get('/ebapi/user_api/get_refund_reason').then(entriesOf(titleText))

export const applyRefund = (request: { uni: string; reason: string; desc: string; pics: string[] }) =>
  http
    .change('/ebapi/user_api/apply_order_refund', request, { once: { uni: request.uni, desc: request.desc } })
    .then(infoOf)
