/*
 * Hands a shop order to the cashier, with the names of its goods joined into one. The source
 * decides whether the cashier takes the place of the current page.
 */
import type { MallOrder } from '@/community/api/records/order'
import { openCashier, PayChannelScope } from '@/community/cashier'
import { joinNames } from '@/community/core/format'

/**
 * Asks for no more than is read below, so a full order isn't needed.
 */
type PayableOrder = Pick<MallOrder, 'order_id' | 'pay_integral' | 'integral_name'> & {
  cartInfo: { productInfo: { store_name: string } }[]
}

/** The cashier replaces the confirmation page, so that going back can't lead to a second order. */
export function payOrder(order: PayableOrder, source: 'createOrder' | 'orderList'): Promise<void> {
  const { order_id, cartInfo, pay_integral, integral_name } = order
  const storeName = joinNames(cartInfo.map(({ productInfo }) => productInfo.store_name))
  // Without points, neither key is passed on.
  const points = pay_integral ? { canIntegral: String(pay_integral), scoreName: integral_name } : {}
  return openCashier(
    { orderId: order_id, type: 'shop', isType: PayChannelScope.noToken, source, storeName, ...points },
    { replacing: source === 'createOrder' },
  )
}
