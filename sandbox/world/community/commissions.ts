import { riders } from '../riders'
import { MINUTE } from '../time'
import { part, type World } from '../world'
import { invitersOf } from './invitations'
import { notify } from './notices'
import type { Order } from './orders'

const REVIEW_MS = MINUTE

/** When each distributor is approved, by uid. The first rider is one from the start. */
const approvals = part((world) => new Map([[riders(world).all[0]?.userId, 0]]))

export const isSeller = (world: World, uid: string | undefined): boolean =>
  (approvals(world).get(uid) ?? Infinity) <= world.now

export const isApplying = (world: World, uid: string): boolean =>
  approvals(world).has(uid) && !isSeller(world, uid)

/** The back office approves every application after a minute. */
export function applyToSell(world: World, uid: string): void {
  if (approvals(world).has(uid)) return
  const time = world.now + REVIEW_MS
  approvals(world).set(uid, time)
  const content = '分享商品或邀请车友，就能获得佣金。'
  notify(world, { uid }, { title: '你已成为推广员', content, route: 'promotion_center' }, time)
}

export type SaleStage = 'packing' | 'shipped' | 'settled' | 'void'

/** What a feature says about a paid order that earns a commission. */
export interface Sale {
  /** The back-end's `is_zg`: 0 goods, 1 a column, 2 a blind box. */
  kind: 0 | 1 | 2
  /** What the buyer's inviter earns. */
  cents: number
  goods(origin: string): { image: string; store_name: string; sku: string }[]
  /** Without it, the commission is settled as the order is paid. */
  progress?(now: number): { stage: SaleStage; settledAt?: number }
}

export interface Commission {
  seller: string
  cents: number
  order: Order
  sale: Sale
}

/** What the buyer's inviter gets of a commission, and what the inviter's inviter gets. */
const SHARES = [1, 0.5]

/** The newest first. */
export const commissions = part((): Commission[] => [])

/** Call from an order's `onPaid`. */
export function payCommission(world: World, order: Order, sale: Sale): void {
  if (order.payment?.currency !== 'money') return
  invitersOf(world, order.uid).forEach((seller, level) => {
    const cents = Math.round(sale.cents * (SHARES[level] ?? 0))
    if (cents && isSeller(world, seller)) commissions(world).unshift({ seller, cents, order, sale })
  })
}

export function progressOf(
  { order, sale }: Commission,
  now: number,
): { stage: SaleStage; settledAt?: number } {
  if (order.status !== 'paid') return { stage: 'void' }
  return sale.progress?.(now) ?? { stage: 'settled', settledAt: order.paidAt }
}
