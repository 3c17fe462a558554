import { confirm, hideLoading, showLoading } from '@/kit/feedback'
import { onUnload } from '@/kit/pages'
import { pageUrl } from '@/kit/pageUrl'
import { showFailure } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { goToAddress, ownAddress } from '@/kit/system'
import { t } from '@/kit/text'
import { queryOrder } from '@/community/api/placedOrders'
import { configBaseUrl } from '@/community/core/appConfig'
import { expectReturn } from '@/community/core/expectReturn'
import { needsLogin } from '@/community/core/http'
import { useDelay } from '@/community/ui/page/delay'
import type { Order } from './order'
import type { Exit } from './useExit'

/** Holds the number of the order that the browser has left to pay on WeChat's page. */
const PAY_RETURN = 'pay_return'
/** WeChat needs a moment to tell the back-end about a payment. */
const RETURN_CHECK_DELAY_MS = 5000

/** WeChat's page, on which other browsers pay. It returns to the cashier. */
export function useWeChatPage(order: Order, exit: Exit) {
  const delay = useDelay()
  let isWaiting = false

  function leave(): void {
    const address = ownAddress().replace('&pay_return=true', '')
    webStorage.set(PAY_RETURN, order.orderId)
    expectReturn()
    goToAddress(
      pageUrl(`${configBaseUrl}payapi/index/wxPay`, {
        order_id: order.orderId,
        body: order.storeName || t('cashier.goods'),
        paytype: 'h5_weixin',
        return_url: `${address}&pay_return=true`,
      }),
    )
  }

  async function askWhetherPaid(): Promise<void> {
    const isDone = await confirm({
      title: t('cashier.isWeChatDone'),
      confirmText: t('cashier.done'),
      cancelText: t('cashier.payAgain'),
    })
    if (!isDone) return
    try {
      if ((await queryOrder(order.orderId)) === 'paid') exit.paidByWeChat()
      else exit.failed()
    } catch (reason) {
      // No response doesn't mean unpaid, so the question stays open.
      showFailure(reason)
      if (!needsLogin(reason)) delay(0, askWhetherPaid)
    }
  }

  function stopWaiting(): void {
    if (isWaiting) hideLoading()
    isWaiting = false
  }

  /** Returns whether the member has just come back from WeChat's page, in which case they are asked how it went. */
  function resume(): boolean {
    const leftFor = webStorage.get(PAY_RETURN)
    if (leftFor) webStorage.set(PAY_RETURN, '')
    if (!leftFor || leftFor !== order.orderId) return isWaiting
    isWaiting = true
    showLoading(t('cashier.wait'), { mask: true })
    delay(RETURN_CHECK_DELAY_MS, () => {
      stopWaiting()
      return askWhetherPaid()
    })
    return true
  }

  onUnload(stopWaiting)

  return { leave, resume }
}
