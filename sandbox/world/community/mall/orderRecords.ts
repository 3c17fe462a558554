/*
 * Derives what a buyer sees of an order: its stage, the parcel's trace and the full record for the
 * page. Nothing here is stored or changed; everything follows from the order's timestamps and the
 * given `now`, so the same order moves on by itself as the clock does. `shippedAt` is the base on
 * which the stage, the trace and the delivery fields rest.
 */
import type { Call } from '../../../frame'
import { DAY, HOUR, MINUTE, timeText } from '../../time'
import { addressText } from '../addresses'
import { type Channel, moneyText } from '../ledger'
import { pictureOf } from './catalog'
import type { MallOrder } from './orders'
import { sum } from './quote'

/** The shop and the carrier are quick, so that a whole order can be tried in one sitting. */
const SHIPPED_AFTER_MS = MINUTE

/** [`_type`, title, message] */
const STAGES = {
  unpaid: [0, '待付款', '请在 30 分钟内完成支付'],
  grouping: [1, '拼团中', '已付款，成团后发货'],
  packing: [1, '待发货', '商家正在打包，请耐心等待'],
  shipped: [2, '待收货', '包裹已发出，请注意查收'],
  received: [3, '待评价', '已收货，说说用得怎么样吧'],
  done: [4, '已完成', '交易完成，感谢您的支持'],
  refunding: [-1, '退款中', '商家正在审核您的退款申请'],
  refunded: [-2, '已退款', '退款已原路退回'],
  cancelled: [-3, '已取消', '订单已取消'],
} as const
export type Stage = keyof typeof STAGES

const CHANNELS: Record<Channel, string> = {
  wechat: '微信支付',
  alipay: '支付宝',
  yue: '余额支付',
  virtual: '岚币支付',
  integral: '积分支付',
}

/** Undefined while the parcel hasn't left, and for one that a refund has stopped. */
function shippedAt({ paidAt, details: { team, refund } }: MallOrder, now: number): number | undefined {
  // A group order waits for its team to fill, however long ago it was paid.
  const readyAt = team ? team.filledAt : paidAt
  if (!paidAt || !readyAt) return undefined
  const time = readyAt + SHIPPED_AFTER_MS
  // A refund request freezes the clock for the parcel. Paid at 10:00, it leaves at 10:01: a
  // request at 10:00:30 stops it for good, while one at 10:05 finds it already sent.
  return time <= (refund?.askedAt ?? now) ? time : undefined
}

/**
 * The order of the checks matters. A refund request hides receipt and shipping, and receipt hides
 * shipping. A status other than 'paid' is itself returned as the stage, so each such status needs
 * an entry in `STAGES`.
 */
export function stageOf(order: MallOrder, now: number): Stage {
  const { refund, receivedAt, reviewed, lines, team } = order.details
  if (order.status !== 'paid') return order.status
  if (refund) return 'refunding'
  // Each line is reviewed separately: two lines with one review are still 'received'.
  if (receivedAt) return reviewed.size < lines.length ? 'received' : 'done'
  if (team && !team.filledAt) return 'grouping'
  return shippedAt(order, now) ? 'shipped' : 'packing'
}

export const typeOf = (order: MallOrder, now: number): number => STAGES[stageOf(order, now)][0]

/** The oldest step first. */
export function traceOf(order: MallOrder, now: number) {
  const start = shippedAt(order, now)
  if (!start) return []
  const { address, receivedAt } = order.details
  // Today's parcel hurries, so that one can watch it arrive.
  const gapMs = now - start < DAY ? MINUTE : 9 * HOUR
  // Steps that lie after `now`, or after the receipt, are dropped. A parcel that left at 10:31
  // today shows two steps at 10:32.
  const steps = [
    '【岚峰仓】商家已发货，快递员已揽收',
    '快件已到达【华东转运中心】',
    `快件已到达【${address.city}${address.district}营业点】`,
    '快递员小陈正在派送，请保持电话畅通',
  ]
    .map((text, step) => ({ text, time: start + step * gapMs }))
    .filter(({ time }) => time <= (receivedAt ?? now))
  // Added after the filter, so the receipt comes last and isn't subject to it.
  if (receivedAt) steps.push({ text: '快件已签收，感谢使用', time: receivedAt })
  return steps.map(({ text, time }) => ({ AcceptTime: timeText(time), AcceptStation: text }))
}

export function orderRecord(order: MallOrder, { now, origin }: Call) {
  const { details, payment, createdAt } = order
  const { address, lines, refund, receivedAt, reviewed } = details
  const [_type, _title, _msg] = STAGES[stageOf(order, now)]
  // Asks for the shipping time and not the stage, because an order in refund whose parcel had left
  // keeps its carrier and parcel number.
  const isShipped = shippedAt(order, now) !== undefined
  const [add_time_y, add_time_h] = timeText(createdAt).split(' ')
  // `status` counts up from 0 for unpaid through paid and shipped to 3 for received. `_add_time`
  // switches to the moment of the refund request once there is one, while the split date and time
  // stay those of the order. `pink_id` stays 0 until payment, since a place in a team is taken by
  // paying.
  return {
    order_id: order.id,
    _status: { _type, _title, _msg, _payType: payment ? CHANNELS[payment.channel] : '' },
    _add_time: timeText(refund?.askedAt ?? createdAt),
    add_time_y,
    add_time_h,
    paid: Boolean(payment),
    status: receivedAt ? 3 : isShipped ? 2 : Number(Boolean(payment)),
    real_name: address.real_name,
    user_phone: address.phone,
    user_address: addressText(address),
    cartInfo: lines.map(({ product, sku, count, price }, place) => ({
      cart_num: count,
      is_reply: Number(reviewed.has(place)),
      productInfo: {
        id: product.id,
        image: pictureOf(product, origin, sku.paint),
        store_name: product.store_name,
        suk: sku.suk,
        price: moneyText(price.cents),
      },
    })),
    total_num: sum(lines, ({ count }) => count),
    total_price: moneyText(details.goodsCents),
    vip_price: moneyText(details.memberDiscountCents),
    coupon_price: moneyText(details.couponCents),
    deduction_price: moneyText(details.deductionCents),
    pay_postage: moneyText(details.postageCents),
    pay_price: moneyText(details.payCents),
    pay_integral: details.planPoints,
    integral_name: '积分',
    mark: details.mark,
    pink_id: payment ? details.team?.id : 0,
    is_grouping: stageOf(order, now) === 'grouping',
    delivery_name: isShipped ? '山岚速运' : '',
    delivery_id: isShipped ? `SL${order.id.slice(3)}` : '',
    refund_reason: refund?.reason,
    refund_explain: refund?.explain,
  }
}
