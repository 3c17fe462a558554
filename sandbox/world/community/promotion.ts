/*
 * Works out what a member has earned from mall orders placed by people they invited, and how much
 * of it can still be withdrawn. Reading commissions first calls settle and makes sure the first
 * rider's sample orders exist, and only then filters the shared list by seller. Cash-outs sit in
 * one list per world, which new requests join at the front. The withdrawable sum is derived from
 * both lists on each call, so no running balance has to be kept in step.
 */
import { riders } from '../riders'
import { DAY, HOUR, MINUTE } from '../time'
import { part, type World } from '../world'
import { type Commission, commissions, progressOf } from './commissions'
import { invitedBy } from './invitations'
import { moneyText, tradeNumber } from './ledger'
import { productOf, products } from './mall/catalog'
import { placeOrder, settle } from './mall/orders'
import { quote, sum } from './mall/quote'
import { notify } from './notices'

export interface CashOut {
  id: string
  seller: string
  cents: number
  /** "yue" is the wallet's balance. */
  type: 'weixin' | 'alipay' | 'yue'
  account: string
  time: number
  receiver?: { name: string; paymentCode: string }
  rejection?: string
}

/** The back office is quick, so that a cash-out can be tried in one sitting. */
const PAID_OUT_AFTER_MS = 2 * MINUTE
const PAYEES = { weixin: '微信', alipay: '支付宝', yue: '钱包余额' }

const PAST_GOODS = [1007, 1017, 1001, 1022, 1007, 1026, 1017, 1018, 1003]
const PAST_ORDER_COUNT = 40
const RECEIVED_AFTER_MS = 3 * DAY
const ADDRESS = {
  id: 0,
  province: '浙江省',
  city: '杭州市',
  district: '西湖区',
  detail: '文三路 128 号',
  is_default: 1,
}

const firstRider = (world: World) => riders(world).all[0]?.userId ?? ''

export function teamOf(world: World, uid: string) {
  const first = invitedBy(world, uid)
  return { first, second: first.flatMap(({ member }) => invitedBy(world, member.uid)) }
}

/** What the first rider's team has bought in the mall over five months. */
const pastOrders = part((world) => {
  const random = world.random('promoted orders')
  const { first, second } = teamOf(world, firstRider(world))
  for (let left = PAST_ORDER_COUNT - 1; left >= 0; left--) {
    // The exponent puts the orders closer together towards today: left 39 gives 151 days ago, left
    // 4 gives 7, and left 0 only the extra minutes.
    const agoMs = Math.round(left ** 1.37) * DAY + random.whole(5, 50) * MINUTE
    // A buyer must have joined the team more than a day before the order. For early orders there
    // may be no such person; those are skipped, so fewer than 40 can result.
    const [buyer] = random.shuffle([...first, ...second].filter(({ time }) => time < world.now - agoMs - DAY))
    if (!buyer) continue
    const { uid, nickname } = buyer.member
    const product = productOf(products(world), PAST_GOODS[left % PAST_GOODS.length])
    const [sku] = product.skus
    const quoted = quote(world, uid, { productId: product.id, unique: sku.unique, num: 1 })
    const address = { ...ADDRESS, real_name: nickname, phone: `139${random.digits(8)}` }

    // The clock is turned back so that placing and paying happen at the order's own time, then
    // forward by the same amount. Whatever belongs to that moment must stay between the two calls.
    world.advance(-agoMs)
    const order = placeOrder(world, uid, { ...quoted, address, key: `past ${left}`, mark: '' })
    order.pay('wechat')
    if (left === 4) order.refund()
    world.advance(agoMs)

    // With the spacing above this applies from left 2 upwards; the two newest orders stay
    // unreceived.
    if (agoMs > RECEIVED_AFTER_MS) order.details.receivedAt = order.createdAt + RECEIVED_AFTER_MS
    // Today's stock and sales already take these orders into account.
    sku.stock++
    product.sales--
  }
})

/** As they stand now, the newest first. */
export function commissionsOf(world: World, uid: string): Commission[] {
  settle(world)
  pastOrders(world)
  // The filter makes a new array, so the sort doesn't reorder the shared list.
  return commissions(world)
    .filter(({ seller }) => seller === uid)
    .sort((a, b) => b.order.createdAt - a.order.createdAt)
}

/** The newest first. The oldest is the transfer that the first rider's wallet begins with. */
const cashOuts = part((world): CashOut[] => {
  const past = [
    { days: 9, cents: 8000, type: 'weixin', account: 'shanye_wind', rejection: '收款码与真实姓名不一致' },
    { days: 31, cents: 15_000, type: 'alipay', account: '13800000001' },
    { days: 75, cents: 32_000, type: 'yue', account: '钱包余额' },
  ] as const
  return past.map(({ days, ...cashOut }, place) => {
    const time = world.now - days * DAY - 3.2 * HOUR
    return { ...cashOut, id: tradeNumber('W', time, past.length - place), seller: firstRider(world), time }
  })
})

export const cashOutsOf = (world: World, uid: string): CashOut[] =>
  cashOuts(world).filter(({ seller }) => seller === uid)

export function addCashOut(world: World, fields: Omit<CashOut, 'id' | 'time'>): CashOut {
  // The number comes from the list's length, so it is taken before the entry is added. After the
  // three samples, the next is 4.
  const cashOut = { ...fields, id: tradeNumber('W', world.now, cashOuts(world).length + 1), time: world.now }
  // Adding at the front keeps the newest first; cashOutsOf relies on this, as it doesn't sort.
  cashOuts(world).unshift(cashOut)
  const content = `你提现的 ${moneyText(cashOut.cents)} 元已转入${PAYEES[cashOut.type]}。`
  notify(
    world,
    { uid: cashOut.seller },
    { title: '提现已到账', content, route: 'cash_out' },
    finishTimeOf(cashOut),
  )
  return cashOut
}

export const finishTimeOf = ({ type, time }: CashOut): number =>
  time + (type === 'yue' ? 0 : PAID_OUT_AFTER_MS)

export const centsOf = (entries: { cents: number }[]): number => sum(entries, ({ cents }) => cents)

/** Settled commissions less cash-outs. A refund after a cash-out is set against later commissions. */
export function withdrawableCents(world: World, uid: string): number {
  const settled = commissionsOf(world, uid).filter(
    (entry) => progressOf(entry, world.now).stage === 'settled',
  )
  // Rejected cash-outs aren't deducted, while those still on their way are. With 50,000 settled,
  // the first rider's samples take off 15,000 and 32,000 and leave 3,000; with 45,000 settled the
  // result is 0, not -2,000.
  return Math.max(0, centsOf(settled) - centsOf(cashOutsOf(world, uid).filter(({ rejection }) => !rejection)))
}
