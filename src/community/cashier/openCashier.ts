import { asRecord, asText } from '@/kit/data'
import { byAddress, getCurrentPages } from '@/kit/pages'
import type { QueryValues } from '@/kit/pageUrl'
import { webStorage } from '@/kit/storage'
import { historyBack, wayBack } from '@/community/core/navigation/back'
import { open, preload, replace } from '@/community/core/routes'
import { topUpPage } from './exits'
import { type CashierOrder, type Order, packOrder } from './order'

const CASHIER = '/packageB/pay/pay'
/** Holds the address of the page that tokens are topped up from. Alipay's own return address has no room for it. */
const TOP_UP_OPENER = 'topUpOpener'

/** For an order's last step: while the cashier's code loads, back would leave the unpaid order without asking. */
export const preloadCashier = (): Promise<boolean> => preload(CASHIER)

/** Lets the member pay for an order. With `replacing`, the cashier takes the place of the current page. */
export async function openCashier(order: CashierOrder | Order, { replacing = false } = {}): Promise<void> {
  await (replacing ? replace : open)(CASHIER, { query: { tokenKey: packOrder(order) } })
}

/** Lets the member buy tokens, and come back to the current page. */
export async function openTopUp(flags?: QueryValues): Promise<void> {
  const opener = String(Date.now())
  webStorage.set(TOP_UP_OPENER, { opener, ...wayBack() })
  const { url, query } = topUpPage(opener)
  await open(url, { query: { ...flags, ...query } })
}

/** Goes back from topping up to the page that led there, which paying outside has taken from below. */
export async function backToOpener(opener: string | undefined): Promise<void> {
  const stored = asRecord(webStorage.get(TOP_UP_OPENER))
  const isAlone = getCurrentPages().length < 2
  if (opener && isAlone && stored.opener === opener) await byAddress.relaunch(asText(stored.from))
  else await historyBack()
}
