import { asNumber } from '@/kit/data'
import { toast } from '@/kit/feedback'
import { type PointsOrder, pointsOrderPay } from '@/community/api/pointsOrders'
import {
  type CashierOrder,
  openCashier,
  PayChannelScope,
  PayReturnRoute,
  settlePayment,
} from '@/community/cashier'
import { planOf } from '../model'

const TOKENS = 2

/** Postage counts, so an order can be due cash although its goods cost only points. */
export const hasCashDue = ({ pay_cash }: PointsOrder): boolean => asNumber(pay_cash) > 0

export async function payWithPoints({ order_id }: PointsOrder): Promise<void> {
  toast({ text: await settlePayment(order_id, pointsOrderPay(order_id)), icon: 'success' })
}

export function cashierOrderOf({ order_id, pay_score, product_info }: PointsOrder): CashierOrder {
  const plan = planOf(product_info)
  return {
    type: 'points',
    toPage: PayReturnRoute.points,
    isType: plan?.cash_type === TOKENS ? PayChannelScope.all : PayChannelScope.noToken,
    orderId: order_id,
    id: product_info.id,
    storeName: product_info.store_name,
    ...(pay_score > 0 && { pointsNum: String(pay_score), pointsName: plan?.jifen_name }),
  }
}

/** The cashier takes the page's place, so that going back can't lead to a second order. */
export const payAtCashier = (order: PointsOrder): Promise<void> =>
  openCashier(cashierOrderOf(order), { replacing: true })
