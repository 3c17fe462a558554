import { MONEY } from '@/community/api/records/column'
import { pointsText, tokenName } from '@/community/ui/viewer'

export const priceUnit = ({ cash_type }: { cash_type: number } = { cash_type: MONEY }): string =>
  cash_type === MONEY ? '￥' : tokenName()

/** "+200积分" for points on top of a price. */
export const pointsOnTop = (order: { pay_integral: number; integral_name: string }): string =>
  order.pay_integral ? `+${pointsText(order.pay_integral, order.integral_name)}` : ''
