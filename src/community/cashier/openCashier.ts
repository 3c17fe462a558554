import { getCurrentPages } from '@/kit/pages'
import { historyBack } from '@/community/core/navigation/back'
import { open, replace } from '@/community/core/routes'
import { type CashierOrder, packOrder } from './order'

const CASHIER = '/packageB/pay/pay'

/** Lets the member pay for an order. With `replacing`, the cashier takes the place of the current page. */
export async function openCashier(order: CashierOrder, { replacing = false } = {}): Promise<void> {
  await (replacing ? replace : open)(CASHIER, { query: { tokenKey: packOrder(order) } })
}

/** Goes back from topping up to the cashier of the order that needs it, which a reload has taken from below. */
export async function backToOrder(tokenKey: string | undefined): Promise<void> {
  if (tokenKey && getCurrentPages().length < 2) await replace(CASHIER, { query: { tokenKey } })
  else await historyBack()
}
