import { riders } from '../riders'
import { part, type World } from '../world'
import { invitersOf } from './invitations'
import type { Order } from './orders'

/** The first rider is the only distributor. */
export const isSeller = (world: World, uid: string | undefined): boolean =>
  uid === riders(world).all[0]?.userId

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
