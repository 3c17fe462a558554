/*
 * Runs the points shop: browsing goods, placing an order, paying it in points, and following the
 * parcel until it is received. Goods with a code are virtual and need no address, while others
 * need one. An order's stage is worked out from the order and the current time, so records can
 * change as the clock moves on without a request that updates them. The helpers at the end place
 * and pay orders through the same functions as the requests do, which gives the example pages real
 * records.
 */
import { renderSVG } from 'uqr'
import { asNumber, asText } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { addresses, addressText } from '../world/community/addresses'
import { VIEW_COUNT } from '../world/community/drawing/goods'
import { moneyText, toCents, toUnits } from '../world/community/ledger'
import { planRecord } from '../world/community/mall/prices'
import { requireShown } from '../world/community/orders'
import { CARRIER } from '../world/community/parcels'
import {
  cashDueCents,
  placePointsOrder,
  POINTS_COLUMNS,
  type PointsGoods,
  pointsGoods,
  pointsGoodsOf,
  type PointsOrder,
  pointsOrders,
  stageOf,
} from '../world/community/pointsShop'
import { bit } from '../world/community/records'
import { DAY, timeText } from '../world/time'

const MAX_MARK_LENGTH = 150

/**
 * Keyed by what stageOf returns, so a new stage there needs an entry here.
 */
const STATES = {
  unpaid: { _type: 0, _title: '待付款', _msg: '请在 30 分钟内完成支付，积分在付款时扣除' },
  packing: { _type: 1, _title: '待发货', _msg: '兑换成功，仓库正在打包' },
  shipped: { _type: 2, _title: '待收货', _msg: '包裹已发出，请注意查收' },
  done: { _type: 3, _title: '已完成', _msg: '兑换完成，感谢你的支持' },
  closed: { _type: -1, _title: '已取消', _msg: '订单已关闭，积分没有扣除' },
}

function goodsRecord(goods: PointsGoods, origin: string) {
  const { id, store_name, info, points, cashCents: cents, stock, sales, code } = goods
  const picture = (view: number) => `${origin}/sandbox/pictures/goods-${goods.picture}..${view}.svg`
  const image = picture(0)
  const terms = code
    ? '兑换后可在兑换记录里查看兑换码，90 天内有效。'
    : '兑换后 48 小时内发货，非质量问题不退换。'
  // The member price equals the normal one, so membership lowers nothing here. Goods with a code
  // get a single slider picture, others one for each view.
  return {
    ...{ id, store_name, stock, sales, ficti: 0, image, image_150: image, image_350: image },
    slider_image: Array.from({ length: code ? 1 : VIEW_COUNT }, (_, view) => picture(view)),
    description: `<p>${info}</p><p><img src="${picture(1)}"></p><p>${terms}</p>`,
    price_project: {
      item: [{ ...planRecord({ cents, memberCents: cents, points }), is_cash: bit(cents > 0) }],
    },
    is_virtual: bit(Boolean(code)),
    postage: moneyText(goods.postageCents),
  }
}

function orderRecord(order: PointsOrder, { now, origin }: Call) {
  const { goods, address, mark, parcel, code } = order.details
  // A parcel can exist before it is sent. It counts as shipped from the very moment of sentAt, the
  // same boundary that user_take_order uses.
  const isShipped = parcel && parcel.sentAt <= now
  // The points come from the separate points part if there is one, otherwise from a price in
  // score. A picture code is drawn as SVG and percent-encoded, since a raw # would cut the data
  // URL short. Carrier and delivery id appear only once the parcel is shipped.
  return {
    order_id: order.id,
    _add_time: timeText(order.createdAt),
    _pay_time: order.paidAt ? timeText(order.paidAt) : '',
    _status: STATES[stageOf(order, now)],
    product_info: goodsRecord(goods, origin),
    pay_score: toUnits(order.points?.cents ?? order.price.score ?? 0),
    pay_cash: moneyText(order.price.money ?? 0),
    shop_code:
      code && goods.code === 'picture' ? `data:image/svg+xml,${encodeURIComponent(renderSVG(code))}` : code,
    real_name: address?.real_name,
    user_phone: address?.phone,
    user_address: address && addressText(address),
    mark,
    ...(isShipped && { ...CARRIER, delivery_id: parcel.id }),
  }
}

const ordersOf = ({ world, rider }: RiderCall) =>
  pointsOrders.all(world).filter(({ uid }) => uid === rider.userId)
const orderOf = ({ world, rider, data }: RiderCall) => pointsOrders.own(world, rider.userId, data.order_id)

function confirmOrder(call: RiderCall) {
  const { world, rider, data } = call
  const goods = pointsGoodsOf(world, data.id)
  // Runs before the address is looked up and the order is placed, so a refusal here leaves nothing
  // behind.
  requireShown(data, cashDueCents(goods), toCents(goods.points))
  // Only goods without a code need an address. For them a missing or unknown one refuses the
  // order.
  const address = goods.code
    ? undefined
    : (addresses(world).find('points', rider.userId, data.addressId) ?? refuse(400, '请选择收货地址'))
  // A longer remark is cut to its first 150 characters and not refused.
  const mark = asText(data.mark).slice(0, MAX_MARK_LENGTH)
  return orderRecord(placePointsOrder(world, rider.userId, { goods, address, mark }), call)
}

export default answers({
  'POST /shopapi/shop_api/get_column_list': open(() => ({ data: POINTS_COLUMNS })),
  'POST /shopapi/shop_api/get_shop_column_list': open(({ world, data, origin }) => {
    // Without an id the goods of all columns are listed.
    const found = pointsGoods(world).filter(({ column }) => !data.id || column === asNumber(data.id))
    return { data: rowsOfPage(found, data).map((goods) => goodsRecord(goods, origin)) }
  }),
  'POST /shopapi/shop_api/get_goods_detail': open(({ world, data, origin }) =>
    goodsRecord(pointsGoodsOf(world, data.id), origin),
  ),

  'POST /shopapi/auth_api/confirm_order': confirmOrder,
  /** Only an order without cash due has a price in points. */
  'POST /shopapi/auth_api/pay_order'(call) {
    const order = orderOf(call)
    // A paid order is not charged again, and the repeated request gets the same answer as the
    // first.
    if (order.status !== 'paid') order.pay('integral')
    return { info: '兑换成功' }
  },

  'POST /shopapi/user_api/order_list'(call) {
    // Unpaid and closed orders do not appear in the list, though order_detail still finds them by
    // id.
    const paid = ordersOf(call).filter(({ status }) => status === 'paid')
    return rowsOfPage(paid, call.data).map((order) => orderRecord(order, call))
  },
  'POST /shopapi/user_api/order_detail': (call) => orderRecord(orderOf(call), call),
  'POST /shopapi/user_api/user_take_order'(call) {
    const order = orderOf(call)
    const { parcel } = order.details
    // Refuses virtual goods, which have no parcel, and parcels whose sending time is still ahead.
    if (!parcel || call.now < parcel.sentAt) return refuse(400, '该订单无法确认收货')
    // Keeps the time of the first confirmation when the request is repeated.
    parcel.receivedAt ??= call.now
    return orderRecord(order, call)
  },
})

const [SCARF, CAP, FLASK, HELMET, WASH, FUEL] = [3001, 3003, 3005, 3012, 3018, 3019]

function ordered({ world, rider: { userId } }: Scene, id: number): PointsOrder {
  const goods = pointsGoodsOf(world, id)
  // Goods with a code yield an empty list, so the address stays undefined. Others take the rider's
  // first address.
  const [address] = goods.code ? [] : addresses(world).of('points', userId)
  return placePointsOrder(world, userId, { goods, address, mark: '' })
}

function exchanged(scene: Scene, id: number, daysAgo = 0): string {
  const order = ordered(scene, id)
  // Cash due has to go through a provider, so only an order without it is paid in points.
  order.pay(order.price.money ? 'wechat' : 'integral')
  const { parcel } = order.details
  // Moves the sending time into the past. With 2 days the parcel is already under way when the
  // page opens, and goods without a parcel skip this.
  if (parcel) parcel.sentAt -= daysAgo * DAY
  return order.id
}

/**
 * Makes three paid orders, of which only the cap's parcel is moved back by two days. The returned
 * ids are thrown away, as the page lists the orders itself.
 */
const withRecords = (scene: Scene) =>
  void [WASH, CAP, SCARF].map((id) => exchanged(scene, id, id === CAP ? 2 : 0))

export const examples: Examples = {
  'packageC/points/index': [{}, { name: 'one card in a line', taps: ['保养用品'] }],
  'packageC/points/column-list': { query: { id: 2 } },
  'packageC/points/my-points': [
    { prepare: withRecords },
    { name: 'filter', prepare: withRecords, taps: ['pointsLog.allTypes'] },
    { name: 'as a tab', from: 'packageD/blind-box/my-mystery', taps: ['games.points'] },
  ],
  'packageC/points-goods/detail': [
    { query: { id: FLASK } },
    { name: 'too few points', query: { id: HELMET } },
  ],
  'packageC/points-order/confirm': [{ query: { id: FLASK } }, { name: 'virtual', query: { id: FUEL } }],
  'packageC/points-record/index': [
    { prepare: withRecords },
    { name: 'code', prepare: withRecords, taps: ['exchange.seeCode'] },
    { name: 'none' },
  ],
  'packageC/points-order/detail': [
    { query: (scene) => ({ id: exchanged(scene, FLASK, 2) }) },
    { name: 'code', query: (scene) => ({ id: exchanged(scene, FUEL) }), taps: ['exchange.seeCode'] },
  ],
  'packageC/points-pay/pay': {
    // Uses ordered and not exchanged, because the pay page needs an order that is still unpaid.
    query: (scene) => ({ source: 'createOrder', orderId: ordered(scene, CAP).id, totalPrice: '19.90' }),
  },
}
