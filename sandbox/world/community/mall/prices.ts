import { moneyText } from '../ledger'
import type { Product, Sku } from './catalog'

/** A quantity of one specification, to be paid by one of its price plans. */
export interface Item {
  product: Product
  sku: Sku
  count: number
  plan: number
}

export interface PricePlan {
  cents: number
  memberCents: number
  points: number
}

const CENTS_PER_PLAN_POINT = 10

export function plansOf({ members, planPoints }: Product, { cents }: Sku): [PricePlan, ...PricePlan[]] {
  const discount = members === 'discount' ? Math.round(cents / 10) : 0
  const plan = (points: number): PricePlan => {
    const money = cents - points * CENTS_PER_PLAN_POINT
    return { cents: money, memberCents: money - discount, points }
  }
  return planPoints ? [plan(0), plan(planPoints)] : [plan(0)]
}

export function planOf({ product, sku, plan }: Item): PricePlan {
  const plans = plansOf(product, sku)
  return plans[plan] ?? plans[0]
}

export const planRecord = ({ cents, memberCents, points }: PricePlan) => ({
  is_cash: 1,
  is_jifen: points ? 1 : 0,
  cash_type: 1,
  amount: moneyText(cents),
  member_price: moneyText(memberCents),
  jifen_num: points,
  jifen_name: '积分',
})

/** A share of the usual price, in whole yuan. */
export const reduced = (cents: number, share: number): number => Math.round((cents * share) / 100) * 100

/** What a distributor earns on goods at this price. */
export const commissionCents = (cents: number): number => Math.round(cents * 0.03)

/** A buyer gets a point for every ten yuan. */
export const pointsEarned = (cents: number): number => Math.floor(cents / 1000)
