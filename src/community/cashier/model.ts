import { t } from '@/kit/text'
import type { AmountDue } from '@/community/api/payments'
import { unitAfter, yuan } from '@/community/core/format'
import type { PayChannel } from '@/community/ui/payment/paymentPlugin'
import { pointsText } from '@/community/ui/viewer'
import { isPricedInTokens, type Order, PayChannelScope } from './order'

/** What the member can pay with; undefined while unknown. */
export interface Funds {
  balance?: number
  tokens?: number
}

export const titleOf = ({ goodsName, storeName }: Order): string =>
  goodsName ? t('cashier.balanceTopUp') : storeName || t('cashier.goods')

export function withPointsDue(order: Order, { points, pointsName }: AmountDue): Order {
  if (points === undefined) return order
  return { ...order, canIntegral: points ? String(points) : '', scoreName: pointsName, pointsName: '' }
}

/** "¥12.50", "¥12.50 " and "+ 200积分", or "12 岚币": a long amount wraps only between its parts. */
export function amountParts(order: Order, amount: number, tokenName: string): string[] {
  if (isPricedInTokens(order)) return [`${amount} ${unitAfter(amount, tokenName)}`]
  if (order.canIntegral) return [`${yuan(amount)} `, `+ ${pointsText(order.canIntegral, order.scoreName)}`]
  return order.pointsName
    ? [`${yuan(amount)} `, `+ ${pointsText(order.pointsNum, order.pointsName)}`]
    : [yuan(amount)]
}

/** Tokens are compared only for orders that take nothing else; otherwise the back-end decides. */
export function isShortOfFunds(
  { isType }: Order,
  channel: PayChannel['type'],
  amount: number,
  funds: Funds,
): boolean {
  if (channel === 'yue') return amount > (funds.balance ?? Infinity)
  return channel === 'virtual' && isType === PayChannelScope.tokenOnly && amount > (funds.tokens ?? Infinity)
}
