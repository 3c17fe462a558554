/*
 * Sells courses: quotes a price, places an order, and follows it through payment, cancelling and
 * review. Confirming and creating both go through the same quote, so the price shown and the price
 * charged follow one calculation. The order type holds the hooks that hand over the course on
 * payment or free the coupon on cancelling. Unpaid orders have no timer; they are closed when
 * something next looks at them.
 */
import { asList, asNumber, asText } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, type Call, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { cashType, columnOf, commissionCents, plansOf, pointsGiven } from '../world/community/columns/catalog'
import { columnReviews } from '../world/community/columns/opinions'
import { grantColumn, ownsColumn } from '../world/community/columns/shelves'
import { payCommission } from '../world/community/commissions'
import { coupons, type HeldCoupon } from '../world/community/coupons'
import type { Column } from '../world/community/goods'
import { ledger, moneyText, toCents } from '../world/community/ledger'
import { members } from '../world/community/members'
import { hasMembership } from '../world/community/memberships'
import { sendReceipt } from '../world/community/notices'
import { type Order, orderType, requireShown } from '../world/community/orders'
import { bit, columnRecord } from '../world/community/records'
import { MINUTE, timeText } from '../world/time'
import type { World } from '../world/world'

/**
 * What was agreed when the order was placed. It stays with the order, so records keep their
 * amounts even if plans or memberships change later; isReviewed is set once the buyer has written
 * a review.
 */
interface Purchase {
  column: Column
  cashType: number
  goodsCents: number
  payCents: number
  points: number
  coupon?: HeldCoupon
  isReviewed?: boolean
}

const PAY_WITHIN_MS = 30 * MINUTE

/**
 * The _type numbers are also what the order list is filtered by.
 */
const STATES = {
  unpaid: { _type: 0, _title: '待付款', _msg: '付款后即可开始学习' },
  unreviewed: { _type: 3, _title: '待评价', _msg: '课程已放入书架，学完来说说收获吧' },
  done: { _type: 4, _title: '已完成', _msg: '感谢你的评价' },
  closed: { _type: -1, _title: '已取消', _msg: '订单已关闭' },
}

/**
 * A paid order is split in two by its review. Any status other than paid or unpaid is shown as
 * closed.
 */
function stateOf({ status, details }: Order<Purchase>) {
  if (status === 'paid') return details.isReviewed ? STATES.done : STATES.unreviewed
  return status === 'unpaid' ? STATES.unpaid : STATES.closed
}

function purchaseRecord({ column, cashType, goodsCents, points }: Purchase, origin: string) {
  const price = moneyText(goodsCents)
  const productInfo = {
    ...columnRecord(column, origin),
    price,
    cash_type: cashType,
    is_column: bit(!column.type),
  }
  const sku = column.type ? '单品' : `专栏 · 已更新 ${column.product_count} 期`
  return {
    cartInfo: [{ productInfo, sku, truePrice: price, cart_num: 1 }],
    pay_integral: points,
    integral_name: '积分',
  }
}

/**
 * The coupon amount is the difference between the two prices, not the coupon's face value. When
 * the minimum of 1 cent applies, a coupon of 500 on goods of 500 is shown as 499 off.
 */
function orderRecord(order: Order<Purchase>, { origin }: Call) {
  const { goodsCents, payCents } = order.details
  return {
    ...purchaseRecord(order.details, origin),
    order_id: order.id,
    _add_time: timeText(order.createdAt),
    _status: stateOf(order),
    total_num: 1,
    total_price: moneyText(goodsCents),
    coupon_price: moneyText(goodsCents - payCents),
    pay_price: moneyText(payCents),
  }
}

/**
 * Called for the quote and again before payment, because in between the rider may have got the
 * course through another order or lost the membership.
 */
function requireBuyable(world: World, uid: string, column: Column): void {
  if (ownsColumn(world, uid, column)) refuse(400, '你已订阅该课程')
  if (column.is_free) refuse(400, '免费课程无需购买')
  if (column.is_member_goods && !hasMembership(world, uid)) refuse(400, '该课程仅限会员订阅')
}

/**
 * Closes an unpaid order the first time it is looked at after the limit. At exactly 30 minutes it
 * can still be paid. Cancelling also runs onCancelled, which frees the coupon.
 */
function closeIfLapsed(order: Order<Purchase>, now: number): Order<Purchase> {
  if (order.status === 'unpaid' && now - order.createdAt > PAY_WITHIN_MS) order.cancel()
  return order
}

const orders = orderType<Purchase>({
  prefix: 'Z',
  billType: 'spending',
  route: ({ id }) => `/packageC/columnsOrder/detail?id=${id}`,
  describe: (order, call) => orderRecord(closeIfLapsed(order, call.now), call),
  beforePay(order, world) {
    // The lapse is tested here too, since an order may reach payment without having been listed or
    // shown after its time ran out.
    if (closeIfLapsed(order, world.now).status !== 'unpaid') refuse(400, '订单已关闭')
    requireBuyable(world, order.uid, order.details.column)
  },
  onPaid(order, _, world) {
    const { id, uid, details } = order
    const { column } = details
    // The course goes on the shelf first; the points, the receipt and the commission follow from
    // the same paid order.
    grantColumn(world, uid, column)
    const note = { type: 'income', info: '订阅课程赠送积分', orderId: id } as const
    ledger(world)
      .of(uid)
      .credit('score', toCents(pointsGiven(column)), note)
    sendReceipt(world, order, {
      title: '订阅成功',
      content: `“${column.store_name}”已放入你的书架。`,
      ...(column.type === 0 && { route: 'column_details', link_id: column.id }),
    })
    payCommission(world, order, {
      kind: 1,
      cents: commissionCents(column),
      // Built by a function because picture addresses depend on the origin, which is not known
      // while the payment is handled.
      goods: (origin) =>
        purchaseRecord(details, origin).cartInfo.map(({ productInfo: { image, store_name }, sku }) => ({
          image,
          store_name,
          sku,
        })),
    })
  },
  onCancelled({ details: { coupon } }) {
    // Clearing the time makes the coupon unused again; placeOrder had set it.
    if (coupon) coupon.usedAt = undefined
  },
})

const ordersOf = ({ world, rider, now }: RiderCall) =>
  orders
    .all(world)
    .filter(({ uid }) => uid === rider.userId)
    .map((order) => closeIfLapsed(order, now))
const orderOf = ({ world, rider, data }: RiderCall) => orders.own(world, rider.userId, data.uni)

/**
 * Works out the price without placing anything. The plan is an index into the course's plans, and
 * members pay its member price. A couponId that is not among the usable coupons is ignored rather
 * than refused.
 */
function quote({ world, rider: { userId }, data }: Pick<RiderCall, 'world' | 'rider' | 'data'>) {
  // A lapsed order gives its coupon back.
  for (const order of orders.all(world)) closeIfLapsed(order, world.now)
  const column = columnOf(data.id)
  requireBuyable(world, userId, column)
  const plan = plansOf(world, column)[asNumber(data.plan)] ?? refuse(400, '支付方案不存在')
  const goodsCents = hasMembership(world, userId) ? plan.memberCents : plan.cents
  // Coupons apply only with cash type 1, the one in which placeOrder charges money rather than
  // tokens.
  const usable = cashType(world) === 1 ? coupons(world).usable('columns', userId, goodsCents) : []
  const coupon = usable.find(({ id }) => id === Number(data.couponId))
  // A coupon can't bring the price below 1 cent: goods of 300 with a coupon of 500 cost 1, not
  // -200.
  const payCents = Math.max(1, goodsCents - (coupon?.offer.cents ?? 0))
  return { column, cashType: cashType(world), goodsCents, payCents, points: plan.points, coupon, usable }
}

function placeOrder(world: World, uid: string, purchase: Purchase): Order<Purchase> {
  const { column, coupon, payCents, points } = purchase
  // The coupon is taken when the order is placed, not when it is paid, so that two open orders
  // can't both use it.
  if (coupon) coupon.usedAt = world.now
  return orders.create(
    world,
    {
      uid,
      title: column.store_name,
      price: purchase.cashType === 1 ? { money: payCents } : { token: payCents },
      points: points ? { kind: 'score', cents: toCents(points) } : undefined,
    },
    purchase,
  )
}

export default answers({
  'POST /columnapi/auth_api/confirm_order'(call) {
    const quoted = quote(call)
    return {
      ...purchaseRecord(quoted, call.origin),
      couponList: quoted.usable.map((coupon) => coupons(call.world).heldRecord(coupon)),
      couponId: quoted.coupon?.id ?? 0,
      priceAll: moneyText(quoted.goodsCents),
      totalPrice: moneyText(quoted.payCents),
    }
  },
  'POST /columnapi/auth_api/create_order'(call) {
    // The quote is worked out again instead of trusting amounts from the request, and requireShown
    // receives both before any order exists.
    const quoted = quote(call)
    requireShown(call.data, quoted.payCents, toCents(quoted.points))
    return orderRecord(placeOrder(call.world, call.rider.userId, quoted), call)
  },
  'POST /columnapi/user_api/get_user_order_list'(call) {
    const { type } = call.data
    // The type is tested as text because 0 is a real filter, for unpaid orders; an empty type
    // keeps all of them.
    const found = ordersOf(call).filter((order) => !asText(type) || stateOf(order)._type === asNumber(type))
    return rowsOfPage(found, call.data).map((order) => {
      const { pay_price, ...row } = orderRecord(order, call)
      // The client gets the whole and the decimal part separately: 12.50 becomes 12 and 50.
      const [totalPrice, totalPriceDigit] = pay_price.split('.')
      return { ...row, totalPrice, totalPriceDigit }
    })
  },
  'POST /columnapi/user_api/cancel_order'(call) {
    orderOf(call).cancel()
    return { info: '订单已取消' }
  },
  /** A course is handed over as it is paid, so no order here waits to be received. */
  'POST /columnapi/user_api/user_take_order': (call) =>
    refuse(400, `订单${stateOf(orderOf(call))._title}，无需确认收货`),
  'POST /columnapi/user_api/user_comment_product'(call) {
    const { world, rider, data, now } = call
    const { status, details } = orderOf(call)
    // Each order allows one review, and only after payment.
    if (status !== 'paid' || details.isReviewed) refuse(400, '该订单不能评价')
    const [star = 0, service = 0] = [data.goods_star, data.service_star].map((score) => asNumber(score))
    // Testing against the list accepts whole scores from 1 to 5, so 0, 2.5 and 6 are all refused.
    if (![star, service].every((score) => [1, 2, 3, 4, 5].includes(score))) refuse(400, '请为内容和服务打分')
    // Longer text is cut to 150 characters rather than refused, while empty text is refused.
    const comment = asText(data.content).slice(0, 150) || refuse(400, '请填写评价内容')
    const pics = asList(data.pics)
      .slice(0, 4)
      .map((path) => asText(path))
    // The id is the length before insertion, so it is unique as long as no review is removed: with
    // 12 reviews the next gets 12.
    const all = columnReviews(world)
    all.unshift({
      id: all.length,
      column: details.column,
      author: members(world).of(rider),
      star,
      comment,
      pics,
      time: now,
    })
    // Moves the order from unreviewed to done and blocks a second review.
    details.isReviewed = true
    return { info: '评价成功' }
  },
})

/**
 * Places an order through the same quote as the routes, so an example fails if the rider may not
 * buy the course.
 */
const ordered = (scene: Scene, id: number) =>
  placeOrder(scene.world, scene.rider.userId, quote({ ...scene, data: { id } }))

/**
 * Uses another course than the unpaid examples, because a course already owned can't be ordered
 * again.
 */
function paid(scene: Scene) {
  const order = ordered(scene, 1004)
  order.pay('wechat')
  return { id: order.id }
}

export const examples: Examples = {
  'packageC/columnsOrder/createOrder': { query: { id: 1001 } },
  'packageC/columnsOrder/pay': {
    query: (scene) => ({ id: ordered(scene, 1001).id, productId: 1001, opentype: 0 }),
  },
  'packageC/columnsOrder/order': { prepare: (scene) => void [paid(scene), ordered(scene, 1001)] },
  'packageC/columnsOrder/detail': { query: (scene) => ({ id: ordered(scene, 1001).id }) },
  'packageC/columnsEvaluate/add': { query: paid },
}
