import type { NewOrder, Prize } from '@/community/api/blindBox'
import { type CashierOrder, PayChannelScope } from '@/community/cashier'

export const PAGE_SIZE = { size: 10 }

/** The cashier leaves a paid box's success message here; the result is revealed only while it is there. */
export const BOX_TIP_KEY = 'boxAmaze'

export const OrderStatus = { toClaim: 4, toShip: 3, shipped: 2, finished: 1 } as const
export const isClaimed = (status: number): boolean =>
  status >= OrderStatus.finished && status <= OrderStatus.toShip

export const HuntStatus = { open: 2, drawn: 1 } as const

export const COURSE = 1
export const isCourse = ({ type }: Prize): boolean => type === COURSE

export const cashierOrderOf = (
  { orderId, title, money, successTip }: NewOrder,
  toPage: CashierOrder['toPage'],
): CashierOrder => ({
  orderId,
  type: 1,
  isType: PayChannelScope.noToken,
  toPage,
  storeName: title,
  totalPrice: money,
  successTip,
})
