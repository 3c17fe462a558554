import { open, replace } from '@/community/core/routes'
import { type CashierOrder, packOrder } from './order'

/** Lets the member pay for an order. With `replacing`, the cashier takes the place of the current page. */
export async function openCashier(order: CashierOrder, { replacing = false } = {}): Promise<void> {
  await (replacing ? replace : open)('/packageB/pay/pay', { query: { tokenKey: packOrder(order) } })
}
