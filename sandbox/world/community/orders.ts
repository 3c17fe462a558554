import type { DataRecord } from '@/kit/data'
import { type Call, refuse } from '../../frame'
import { part, type World } from '../world'
import {
  type BillNote,
  type Channel,
  type Currency,
  ledger,
  type PointKind,
  toCents,
  tradeNumber,
  wholeCents,
} from './ledger'

export interface NewOrder {
  /** The buyer. */
  uid: string
  title: string
  /** In cents, for each currency that can pay the order. One of them is charged. */
  price: Partial<Record<Currency, number>>
  /** Points that are charged on top of the price. */
  points?: { kind: PointKind; cents: number }
}

export interface Payment {
  channel: Channel
  currency: Currency
  cents: number
  providerOrderId?: string
}

/** What a feature says about its orders. Every hook may `refuse`. */
export interface OrderRules<Details> {
  /** The first letters of the order numbers. */
  prefix: string
  billType: BillNote['type']
  /** All that the price allows, by default. */
  channels?: Channel[]
  /** Runs before anything is charged: is it still in stock, are there places left? */
  beforePay?(order: Order<Details>, world: World): void
  /** Runs once: hands over the goods, pays the seller. */
  onPaid(order: Order<Details>, payment: Payment, world: World): void
  onCancelled?(order: Order<Details>, world: World): void
  /** Further fields for the response of `get_order`. */
  describe?(order: Order<Details>, call: Call): DataRecord
  /** The page of the order, to which its bills lead. */
  route?(order: Order<Details>): string
}

/** Refuses an order unless the buyer has seen this price, and these points on top of it. */
export function requireShown({ payPrice, payPoints }: DataRecord, cents: number, pointCents = 0): void {
  if (toCents(payPrice) !== cents || toCents(payPoints) !== pointCents)
    refuse(400, '订单金额有变动，请确认后再提交')
}

const allOrders = part(() => new Map<string, Order>())

export class Order<Details = unknown> {
  readonly id: string
  readonly uid: string
  readonly title: string
  readonly price: NewOrder['price']
  readonly points: NewOrder['points']
  readonly createdAt: number
  status: 'unpaid' | 'paid' | 'cancelled' | 'refunded' = 'unpaid'
  payment: Payment | undefined
  paidAt: number | undefined

  constructor(
    private readonly world: World,
    readonly rules: OrderRules<Details>,
    order: NewOrder,
    readonly details: Details,
  ) {
    Object.values(order.price).forEach(wholeCents)
    this.id = tradeNumber(rules.prefix, world.now, allOrders(world).size + 1)
    this.uid = order.uid
    this.title = order.title
    this.price = order.price
    this.points = order.points
    this.createdAt = world.now
  }

  /** What the channel would be charged. Refuses the request if the order can't be paid that way now. */
  quote(channel: Channel, pointKind: PointKind = 'score'): Payment {
    if (this.status !== 'unpaid') refuse(400, this.status === 'paid' ? '订单已支付' : '订单已关闭')
    const currency = channel === 'integral' ? pointKind : channel === 'virtual' ? 'token' : 'money'
    const cents = this.price[currency]
    if (cents === undefined || this.rules.channels?.includes(channel) === false) {
      return refuse(400, '该订单不支持此支付方式')
    }
    if (this.points) {
      const { kind, cents: onTop } = this.points
      this.account.require(kind, onTop + (kind === currency ? cents : 0))
    }
    this.rules.beforePay?.(this, this.world)
    return { channel, currency, cents }
  }

  /** Charges the order's own price, once. The caller has checked the pay password where one is needed. */
  pay(
    channel: Channel,
    { pointKind, providerOrderId }: { pointKind?: PointKind; providerOrderId?: string } = {},
  ): void {
    const payment = { ...this.quote(channel, pointKind), providerOrderId }
    const note = this.note(this.rules.billType, this.title)
    if (isProvider(channel))
      this.account.record('money', -payment.cents, { ...note, provider: channel, providerOrderId })
    else this.account.debit(payment.currency, payment.cents, note)
    if (this.points) this.account.debit(this.points.kind, this.points.cents, note)
    this.status = 'paid'
    this.payment = payment
    this.paidAt = this.world.now
    this.rules.onPaid(this, payment, this.world)
  }

  cancel(): void {
    if (this.status === 'cancelled') return
    if (this.status !== 'unpaid') refuse(400, '订单已支付，无法取消')
    this.status = 'cancelled'
    this.rules.onCancelled?.(this, this.world)
  }

  /** Returns all that was paid, the way it came. */
  refund(type: BillNote['type'] = 'refund'): void {
    if (this.status !== 'paid' || !this.payment) return refuse(400, '该订单无法退款')
    const { channel, currency, cents } = this.payment
    const note = this.note(type, `退款：${this.title}`)
    if (isProvider(channel)) this.account.record('money', cents, { ...note, provider: channel })
    else this.account.credit(currency, cents, note)
    if (this.points) this.account.credit(this.points.kind, this.points.cents, note)
    this.status = 'refunded'
  }

  private get account() {
    return ledger(this.world).of(this.uid)
  }

  private note(type: BillNote['type'], info: string): BillNote {
    return { type, info, orderId: this.id, route: this.rules.route?.(this) }
  }
}

const isProvider = (channel: Channel) => channel === 'wechat' || channel === 'alipay'

/** An order of any type. */
export function findOrder(world: World, id: unknown): Order | undefined {
  return allOrders(world).get(String(id))
}

/**
 * A feature's type of order. The pay paths serve it without being told:
 *
 *     const tips = orderType<Post>({ prefix: 'T', billType: 'tipGiven', onPaid({ details: post }, payment, world) { … } })
 *     const { id } = tips.create(world, { uid, title, price: { money: 500, token: 500 } }, post)
 */
export function orderType<Details>(rules: OrderRules<Details>) {
  const orders = part((): Order<Details>[] => [])

  return {
    create(world: World, fields: NewOrder, details: Details): Order<Details> {
      const order = new Order(world, rules, fields, details)
      allOrders(world).set(order.id, order)
      orders(world).unshift(order)
      return order
    },
    /** Of all members, the newest first. */
    all: orders,
    /** Refuses the request unless this member has such an order. */
    own(world: World, uid: string, id: unknown): Order<Details> {
      return orders(world).find((order) => order.id === id && order.uid === uid) ?? refuse(400, '订单不存在')
    },
  }
}
