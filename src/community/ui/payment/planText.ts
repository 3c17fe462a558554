/*
 * Writes the price of an order or a plan as text. `planText` settles first whether points are part
 * of the price, then whether the rest is money or tokens, and takes the member's price or the
 * common one for either.
 */
import { asNumber } from '@/kit/data'
import type { PricePlanItem } from '@/community/api/records/event'
import { price, unitAfter, yuan } from '@/community/core/format'
import { pointsText, tokenName } from '../viewer'

const TOKENS = 2

/** " + 200积分" for points on top of an order's price. */
export const pointsOnTop = (order: { pay_integral: number; integral_name: string }): string =>
  order.pay_integral ? ` + ${pointsText(order.pay_integral, order.integral_name)}` : ''

/** "¥19.90 + 200积分". The options are those of `PricePlan`. */
export function planText(
  plan: PricePlanItem | undefined,
  { isMember, showMaxMoney = 0 }: { isMember?: boolean; showMaxMoney?: number | string } = {},
): string {
  if (!plan) return ''
  const { is_cash, is_jifen, cash_type, amount, member_price, jifen_num, jifen_name } = plan
  const points = pointsText(jifen_num, jifen_name)
  const money = isMember ? member_price : amount

  if (is_jifen) return is_cash ? `${yuan(money)} + ${points}` : points
  // Only the common price is reduced: 129 less a `showMaxMoney` of 9 gives 120, while a member's
  // 103 stays 103.
  const rest = isMember ? money : price(String(asNumber(money) - asNumber(showMaxMoney)))
  return cash_type === TOKENS ? `${price(rest)} ${unitAfter(rest, tokenName())}` : yuan(rest)
}
