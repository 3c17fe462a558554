/*
 * Derives from a column order the buttons that its state allows and the order that the cashier
 * takes. Neither function changes the order or sends anything.
 */
import { type ColumnOrder, ColumnOrderState, MONEY } from '@/community/api/records/column'
import { type CashierOrder, PayChannelScope, PayReturnRoute } from '@/community/cashier'

export type OrderAction = 'cancel' | 'pay' | 'details' | 'receive' | 'review'

const ACTIONS: Record<number, OrderAction[]> = {
  [ColumnOrderState.unpaid]: ['cancel', 'pay'],
  [ColumnOrderState.paid]: ['details'],
  [ColumnOrderState.delivered]: ['receive'],
  [ColumnOrderState.unreviewed]: ['review'],
}

/**
 * A state without an entry gets no buttons.
 */
export const actionsOf = ({ _status }: ColumnOrder): OrderAction[] => ACTIONS[_status._type] ?? []

/** `productId` and `opentype` let the result page lead back to the goods. */
export function cashierOrderOf(order: ColumnOrder, source: CashierOrder['source']): CashierOrder {
  // The first cart entry speaks for the whole order. Without one, the fields taken from the goods
  // stay undefined.
  const goods = order.cartInfo[0]?.productInfo
  // The two score fields exist only for a positive `pay_integral`, since spreading `false` adds
  // nothing.
  return {
    orderId: order.order_id,
    type: 'book',
    toPage: PayReturnRoute.column,
    isType: goods?.cash_type === MONEY ? PayChannelScope.noToken : PayChannelScope.tokenOnly,
    source,
    storeName: goods?.store_name || goods?.name,
    productId: goods?.id,
    opentype: goods?.type,
    ...(order.pay_integral > 0 && {
      canIntegral: String(order.pay_integral),
      scoreName: order.integral_name,
    }),
  }
}
