import { number, record, records, text } from '@/kit/fields'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id } from './arguments'
import { placedOrder, stateBy } from './placedOrders'
import { readPointsGoods } from './records/pointsGoods'

export const PointsOrderState = { unpaid: 0, packing: 1, shipped: 2 } as const

const pointsOrder = record({
  order_id: text,
  _add_time: text,
  _pay_time: text,
  _status: record({ _type: number, _title: siteWord, _msg: siteWord }),
  product_info: readPointsGoods,
  pay_score: number,
  /** Yuan, postage included. */
  pay_cash: text,
  /** The exchange code of virtual goods: a text, or the address of a picture. */
  shop_code: text,
  real_name: text,
  user_phone: text,
  user_address: text,
  mark: text,
  ShipperCode: text,
  delivery_name: text,
  delivery_id: text,
})
export type PointsOrder = ReturnType<typeof pointsOrder>

interface Exchange {
  /** The id of the goods. */
  id: Id
  addressId?: Id
  mark: string
  /** The cash and the points that the page has shown; the back-end refuses if they have changed. */
  payPrice: string
  payPoints: number
}

/** Creates an order. Nothing is taken until it is paid. */
export const pointsOrderConfirm = (exchange: Exchange) =>
  http
    .change('/shopapi/auth_api/confirm_order', exchange, 'once')
    .then(placedOrder(pointsOrder, stateBy(pointsOrderDetail)))

/** Pays an order without cash due. */
export const pointsOrderPay = (order_id: Id) =>
  http.change('/shopapi/auth_api/pay_order', { order_id }, 'once').then(infoOf)

export const pointsOrderDetail = (order_id: Id) =>
  http.post('/shopapi/user_api/order_detail', { order_id }).then(dataOf(pointsOrder))

export const getPointsOrders = ({ page, limit }: { page: number; limit: number }) =>
  http.post('/shopapi/user_api/order_list', { page, limit }).then(rowsOf(pointsOrder))

/** Resolves with the order as it then stands. */
export const receivePointsOrder = (order_id: Id) =>
  http.change('/shopapi/user_api/user_take_order', { order_id }, 'harmless').then(dataOf(pointsOrder))

const traces = records({ AcceptTime: text, AcceptStation: text })

/** A parcel's tracking steps, the oldest first. Empty if the carrier doesn't know the parcel. */
export const getLogistics = (ShipperCode: string, order_sn: string) =>
  http
    .get('/shopapi/auth_api/getMessage', { ShipperCode, order_sn })
    .then(dataOf(({ Success, Traces }) => (Success === true ? traces(Traces) : [])))
