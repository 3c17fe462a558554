import { flag, number, record, text } from '@/kit/fields'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import type { Id } from './arguments'
import { readProduct } from './records/goods'

// The mall and the shop that takes points.

const column = record({ id: text, name: text, type: number })

/** The sections of the points shop. */
export const getPointsGoodsList = (query: object = {}) =>
  http.post('/shopapi/shop_api/get_column_list', query).then(rowsOf(column))

const pointsGoods = record({
  id: text,
  name: text,
  image: text,
  content: text,
  /** The price in points, which may come with a price in money. */
  jifen: number,
  jifen_name: text,
  price: text,
  stock: number,
  sales: number,
})
export type PointsGoods = ReturnType<typeof pointsGoods>

interface SectionQuery {
  id: Id
  page?: number
  limit?: number
}

export const getPointsColumnList = ({ id, page = 1, limit = 20 }: SectionQuery) =>
  http.post('/shopapi/shop_api/get_shop_column_list', { id, page, limit }).then(rowsOf(pointsGoods))

export const getPointsGoodsDetail = ({ id }: { id: Id }) =>
  http.post('/shopapi/shop_api/get_goods_detail', { id }).then(dataOf(pointsGoods))

const pointsOrder = record({
  order_id: text,
  order_key: text,
  status: number,
  jifen: number,
  price: text,
  create_time: text,
  goods: pointsGoods,
})

export const pointsOrderConfirm = ({ id, num }: { id: Id; num: number }) =>
  http.post('/shopapi/auth_api/confirm_order', { id, num }).then(dataOf(pointsOrder))

export const pointsOrderPay = ({ order_id }: { order_id: Id }) =>
  http.post('/shopapi/auth_api/pay_order', { order_id }).then(infoOf)

export const pointsOrderDetail = ({ order_id }: { order_id: Id }) =>
  http.post('/shopapi/user_api/order_detail', { order_id }).then(dataOf(pointsOrder))

/** The member's favourite goods. */
export const getFavorite = ({ page }: { page: number }) =>
  http
    .post('/ebapi/user_api/get_favorite', { page })
    .then(rowsOf(record({ pid: text, image: text, store_name: text, price: text, is_zg: flag })))

const orderCounts = record({
  non_payment: number,
  need_send_order: number,
  wait_order: number,
  need_evaluate_order: number,
  refund_order: number,
})
export type OrderCounts = ReturnType<typeof orderCounts>

export const getebapiNum = () => http.post('/ebapi/user_api/get_order_num').then(dataOf(orderCounts))

/** The counts of the orders that a distributor has referred. */
export const getUserOrderNum = () => http.post('/shareapi/user/getUserOrderNum').then(dataOf(orderCounts))

interface Paged {
  page: number
  limit: number
}

/** The goods that earn distributors a commission. */
export const sellerGoodsList = ({ page, limit }: Paged) =>
  http.post('/shareapi/goods/product_list', { page, limit }).then(rowsOf(readProduct))

/** What the member has bought. */
export const getUserBuyGoods = ({ page, limit }: Paged) =>
  http.post('/ebapi/user_api/get_buy_goods', { page, limit }).then(rowsOf(readProduct))
