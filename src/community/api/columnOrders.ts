import { flag, number, record, records, text } from '@/kit/fields'
import { dataOf, http, infoOf, required, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id, PageQuery } from './arguments'
import { couponFields } from './coupons'
import { placedOrder, stateBy } from './placedOrders'
import { orderLineFields, readColumnOrder } from './records/column'
import { id } from './records/kinds'
import type { NewReview } from './records/product'

interface Purchase {
  id: Id
  /** The index of the price plan. */
  plan: Id
  couponId: string
}

const quote = record({
  cartInfo: records(orderLineFields),
  isGroup: flag,
  couponList: records(couponFields),
  couponId: id,
  priceAll: text,
  totalPrice: text,
  pay_integral: number,
  integral_name: siteWord,
})

export const quoteColumnOrder = (purchase: Purchase) =>
  http.post('/columnapi/auth_api/confirm_order', purchase).then(required(dataOf(quote)))

/**
 * Refused if what the page has shown is no longer the price, in money or in points. After a lost answer it resolves with
 * the order that was placed, whose coupon may be another one.
 */
export const createColumnOrder = (order: Purchase & { payPrice: string; payPoints: number }) =>
  http
    .change('/columnapi/auth_api/create_order', order, { once: { id: order.id, plan: order.plan } })
    .then(placedOrder(readColumnOrder, stateBy(getColumnOrder)))

/** `type` is a `ColumnOrderState`; without it all orders come. */
export const getColumnOrders = (query: PageQuery & { type?: number }) =>
  http.post('/columnapi/user_api/get_user_order_list', query).then(rowsOf(readColumnOrder))

export const getColumnOrder = (uni: Id) =>
  http.post('/columnapi/user_api/get_order', { uni }).then(dataOf(readColumnOrder))

export const cancelColumnOrder = (uni: Id) =>
  http.change('/columnapi/user_api/cancel_order', { uni }, 'once').then(infoOf)

export const receiveColumnOrder = (uni: Id) =>
  http.change('/columnapi/user_api/user_take_order', { uni }, 'once').then(infoOf)

/** As with a mall order, the text names the wish. */
export const reviewColumnOrder = (review: NewReview & { uni: Id }) =>
  http
    .change('/columnapi/user_api/user_comment_product', review, {
      once: { uni: review.uni, content: review.content },
    })
    .then(infoOf)
