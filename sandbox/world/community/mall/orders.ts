/*
 * Places mall orders and carries them through payment, cancellation and refund. `placeOrder`
 * reserves stock and coupon at once; the hooks given to `orderType` join teams, register
 * commissions and undo the reservation. There are no timers: `settle` catches up with the clock
 * whenever it is called, so call it before relying on an order's status.
 */
import { refuse } from '../../../frame'
import { riders } from '../../riders'
import { DAY, MINUTE } from '../../time'
import { part, type World } from '../../world'
import { type Address, addresses } from '../addresses'
import { payCommission, type Sale } from '../commissions'
import { ledger, toCents } from '../ledger'
import { sendReceipt } from '../notices'
import { type Order, orderType } from '../orders'
import { joinTeam, requirePlace, teamState } from './offers'
import { orderRecord, stageOf } from './orderRecords'
import { commissionCents, pointsEarned } from './prices'
import { quote, type Quote, sum } from './quote'
import { pictureOf, productOf, products } from './catalog'

/**
 * The quote as it stood when the order was placed, plus what happens to the order afterwards.
 */
export interface Purchase extends Quote {
  /** Chosen by the page, so that it finds an order whose answer was lost. */
  key: string
  address: Address
  mark: string
  receivedAt?: number
  /** The indexes of the lines that have a review. */
  reviewed: Set<number>
  /**
   * The buyer's request. Its presence puts a paid order into refund, and `settle` pays it back a
   * minute after `askedAt`.
   */
  refund?: { reason: string; explain: string; pics: string[]; askedAt: number }
  isDeleted?: boolean
}

export type MallOrder = Order<Purchase>

const PAY_WITHIN_MS = 30 * MINUTE
const REFUNDED_AFTER_MS = MINUTE

/** Takes the goods out of stock, or with -1 puts them back. */
function reserve({ lines }: Quote, sign: 1 | -1): void {
  // Checks nothing, so `requireAvailable` has to come first or stock may drop below zero. The SKUs
  // are the catalog's own objects, so the change shows everywhere.
  for (const { product, sku, count } of lines) {
    sku.stock -= sign * count
    product.sales += sign * count
  }
}

function release({ details }: MallOrder): void {
  reserve(details, -1)
  if (details.coupon) details.coupon.usedAt = undefined
}

/** The points that came with the receipt go with the refund, as far as they haven't been spent. */
function takeBackPoints({ id, uid, details }: MallOrder, world: World): void {
  const account = ledger(world).of(uid)
  // Goods for 25000 cents earned 25 points, kept in the ledger as 2500. If 1000 are left, 1000 are
  // taken.
  const cents = Math.min(toCents(pointsEarned(details.goodsCents)), account.balance('score'))
  if (details.receivedAt && cents)
    account.debit('score', cents, { type: 'mall', info: '退款扣回赠送积分', orderId: id })
}

/** A commission is settled when the buyer has received the goods. */
function saleOf(order: MallOrder): Sale {
  const { lines } = order.details
  return {
    kind: 0,
    cents: sum(lines, ({ price, count }) => commissionCents(price.cents) * count),
    goods: (origin) =>
      lines.map(({ product, sku }) => ({
        image: pictureOf(product, origin, sku.paint),
        store_name: product.store_name,
        sku: sku.suk,
      })),
    // Reads the order anew at each call, so a later refund request or receipt changes the
    // commission's stage. The refund is checked first and voids it even after receipt.
    progress(now) {
      const { refund, receivedAt } = order.details
      if (refund) return { stage: 'void' }
      if (receivedAt) return { stage: 'settled', settledAt: receivedAt }
      return { stage: stageOf(order, now) === 'shipped' ? 'shipped' : 'packing' }
    },
  }
}

const orders = orderType<Purchase>({
  prefix: 'S',
  billType: 'mall',
  route: ({ id }) => `/packageB/order/detail?id=${id}`,
  describe: (order, call) => {
    if (order.details.isDeleted) refuse(400, '订单不存在')
    settle(call.world)
    return orderRecord(order, call)
  },
  // The quote checked this too, but the team may have filled or lapsed while the order was unpaid.
  beforePay({ uid, details: { team } }, { now }) {
    if (team) requirePlace(team, uid, now)
  },
  onPaid(order, _, world) {
    const { uid, details } = order
    // Must come before the receipt, whose text depends on whether this payment filled the team.
    // Storing the team, which may be new, lets `settle` and `stageOf` find it.
    if (details.groupBuy) details.team = joinTeam(world, details.groupBuy, uid, details.team)
    payCommission(world, order, saleOf(order))
    const isWaiting = details.team && !details.team.filledAt
    sendReceipt(world, order, {
      title: '订单支付成功',
      content: `你购买的“${order.title}”已付款，${isWaiting ? '成团后发货' : '我们会尽快发货'}。`,
      route: 'store_order',
      link_id: order.id,
    })
  },
  onCancelled: release,
})

/**
 * Expects a quote that has just passed `requireAvailable`. Stock and coupon are held from here on,
 * before any payment.
 */
export function placeOrder(world: World, uid: string, purchase: Omit<Purchase, 'reviewed'>): MallOrder {
  const { lines, coupon, payCents, planPoints, deductionCents } = purchase
  reserve(purchase, 1)
  if (coupon) coupon.usedAt = world.now
  // One point takes off one cent, so the two can be added: 300 plan points and a deduction of 150
  // cents cost 450 points.
  const points = planPoints + deductionCents
  return orders.create(
    world,
    {
      uid,
      title: lines.map(({ product }) => product.store_name).join('、'),
      price: { money: payCents },
      points: points ? { kind: 'score', cents: toCents(points) } : undefined,
    },
    { ...purchase, reviewed: new Set() },
  )
}

/** The first rider's earlier orders. They were paid before the wallet's bills begin, so they write none. */
const pastOrders = part((world) => {
  const uid = riders(world).all[0]?.userId ?? ''
  const [address] = addresses(world).of('mall', uid)
  const past = [
    { productId: 1016, days: 40, isRefunded: true },
    { productId: 1002, days: 12, isReceived: true },
    { productId: 1012, days: 2 },
  ]
  return past.flatMap(({ productId, days, isRefunded, isReceived }) => {
    if (!address) return []
    const { unique } = productOf(products(world), productId).skus[0]
    const quoted = quote(world, uid, { productId, unique, num: 1 })
    // The clock is turned back just for `placeOrder`, so that the order's creation time lies in
    // the past, and must be restored by the same amount.
    world.advance(-days * DAY)
    const order = placeOrder(world, uid, { ...quoted, key: `past ${productId}`, address, mark: '' })
    world.advance(days * DAY)
    // Set directly and not through `pay`, so `onPaid` sends no receipt and registers no
    // commission.
    order.status = isRefunded ? 'refunded' : 'paid'
    order.payment = { channel: 'wechat', currency: 'money', cents: quoted.payCents }
    order.paidAt = order.createdAt
    if (isReceived) order.details.receivedAt = order.createdAt + 3 * DAY
    if (isRefunded)
      order.details.refund = { reason: '尺寸不合适', explain: '', pics: [], askedAt: order.createdAt + DAY }
    return order
  })
})

/** Does what the shop has done since the last request: closes unpaid orders, and pays refunds and lapsed teams back. */
export function settle(world: World): void {
  // Comes first so that the past orders are part of the loop below.
  pastOrders(world)
  const { now } = world
  for (const order of orders.all(world)) {
    const { refund, team } = order.details
    if (order.status === 'unpaid' && now - order.createdAt > PAY_WITHIN_MS) order.cancel()
    // Only paid orders can be paid back. This also passes over those already marked as refunded.
    if (order.status !== 'paid') continue
    const hasLapsed = team && teamState(team, now) === 'lapsed'
    // A filled team never lapses, so its orders come back only on request. `refund` is the buyer's
    // request here, while `order.refund()` returns the payment.
    if (hasLapsed || (refund && now - refund.askedAt >= REFUNDED_AFTER_MS)) {
      order.refund()
      release(order)
      takeBackPoints(order, world)
    }
  }
}

/** A member's orders as they stand now, the newest first. */
export function ordersOf(world: World, uid: string): MallOrder[] {
  settle(world)
  return orders.all(world).filter((order) => order.uid === uid)
}
