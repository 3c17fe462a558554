import { asText } from '@/kit/data'
import { getCurrentPages } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { historyBack } from '@/community/core/navigation/back'
import { open, replace } from '@/community/core/routes'
import { topUpPage } from './exits'
import { type CashierOrder, type Order, packOrder, unpackOrder } from './order'

const CASHIER = '/packageB/pay/pay'
/** Holds the order for which tokens are topped up. Alipay returns only to addresses that are too short for it. */
const SHORT_ORDER = 'shortOrder'

/** Lets the member pay for an order. With `replacing`, the cashier takes the place of the current page. */
export async function openCashier(order: CashierOrder, { replacing = false } = {}): Promise<void> {
  await (replacing ? replace : open)(CASHIER, { query: { tokenKey: packOrder(order) } })
}

/** Lets the member buy the tokens that an order needs. */
export async function topUpFor(order: Order): Promise<void> {
  webStorage.set(SHORT_ORDER, packOrder(order))
  const { url, query } = topUpPage(order.orderId)
  await open(url, { query })
}

/** Goes back from topping up to the cashier of the order that needs it, which a reload has taken from below. */
export async function backToOrder(orderId: string | undefined): Promise<void> {
  const tokenKey = asText(webStorage.get(SHORT_ORDER))
  const isAlone = getCurrentPages().length < 2
  if (orderId && isAlone && unpackOrder(tokenKey)?.orderId === orderId)
    await replace(CASHIER, { query: { tokenKey } })
  else await historyBack()
}
