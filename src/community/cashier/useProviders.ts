/*
 * Pays an order through WeChat or Alipay and passes the outcome to the given exit. Inside WeChat
 * the payment runs in place. Other browsers leave for WeChat's page, with the order's number kept
 * in web storage so that the cashier knows its order again on return, waits, and asks the member.
 * Alipay gets its return addresses in advance.
 */
import { alert, confirm, hideLoading, showLoading } from '@/kit/feedback'
import { addressOf, onUnload, usePage } from '@/kit/pages'
import { pageUrl } from '@/kit/pageUrl'
import { showFailure } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { goToAddress, ownAddress } from '@/kit/system'
import { t } from '@/kit/text'
import {
  getAlipayForm,
  getMallWeChatConfig,
  getPointsWeChatConfig,
  getWeChatConfig,
  queryOrder,
} from '@/community/api/payments'
import { configBaseUrl } from '@/community/core/appConfig'
import { expectReturn } from '@/community/core/expectReturn'
import { needsLogin, Refused } from '@/community/core/http'
import type { Destination } from '@/community/core/navigation'
import { open } from '@/community/core/routes'
import { isWeixin, weChatPayment } from '@/community/ui/browsers/weixin'
import { useDelay } from '@/community/ui/page/delay'
import { submitAlipayForm } from './alipayForm'
import { afterAlipayPaid, afterFailure } from './exits'
import { type Order, PayReturnRoute } from './order'
import type { Exit } from './useExit'
import { isWeChatUnbound } from './weChatBinding'

/** Holds the number of the order that the browser has left to pay on WeChat's page. */
const PAY_RETURN = 'pay_return'
/** WeChat needs a moment to tell the back-end about a payment. */
const RETURN_CHECK_DELAY_MS = 5000

/**
 * The destination decides before the type does: an event order that returns to the points page
 * still gets the points configuration.
 */
function weChatConfigOf({ type, toPage, midKey }: Order) {
  const { points, topUp, board, box, fortune } = PayReturnRoute
  if (toPage === points) return getPointsWeChatConfig(midKey)
  const isCommunityOrder = type === 'event' || [topUp, board, box, fortune].some((page) => page === toPage)
  return isCommunityOrder ? getWeChatConfig(midKey) : getMallWeChatConfig(midKey)
}

/**
 * Resolves to undefined once the member has seen the reason, which ends the payment without
 * calling the exit. Failures that aren't refusals, or that need a login, are thrown on to the
 * caller.
 */
async function explainWeChatRefusal(reason: unknown): Promise<void> {
  if (!(reason instanceof Refused) || needsLogin(reason)) throw reason
  if (!isWeChatUnbound(reason)) return alert('', { title: reason.message || reason.reply.data.msg })
  const wantsToBind = await confirm({ title: t('cashier.notBound'), confirmText: t('cashier.bindNow') })
  if (wantsToBind) await open('/packageA/adminsafe/index')
}

/** Paying through WeChat and Alipay. */
export function useProviders(order: Order, exit: Exit, isColumn: () => boolean) {
  const page = usePage()
  const delay = useDelay()
  let isWaiting = false

  async function payInsideWeChat(): Promise<void> {
    const jsConfig = await weChatConfigOf(order).catch(explainWeChatRefusal)
    // The two-argument `then` keeps `exit.failed` for the payment itself; an error from
    // `paidByWeChat` doesn't count as a failed payment.
    if (jsConfig) await weChatPayment(jsConfig).then(() => exit.paidByWeChat(), exit.failed)
  }

  function goToWeChatPage(): void {
    // The address still has the marker after an earlier attempt. Taking it off first means that
    // the return address carries it once, however often the member tries.
    const address = ownAddress().replace('&pay_return=true', '')
    // Must be stored before the browser leaves, since variables don't outlive the page.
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

  async function payByWeChat(): Promise<void> {
    if (isWeixin()) await payInsideWeChat()
    else goToWeChatPage()
  }

  async function payByAlipay(): Promise<void> {
    const address = ({ url, query }: Destination) => addressOf(pageUrl(url, query))
    const form = await getAlipayForm({
      order_id: order.orderId,
      return_url: address(afterAlipayPaid(order, isColumn())),
      quit_url: address(afterFailure(order)),
    })
    // The member may have left while the form was loading, and submitting it now would pull them
    // away from where they went.
    if (!page.isVisible) return
    // Alipay doesn't return to the cashier, so this is the last chance.
    exit.handOverSuccessTip()
    submitAlipayForm(form)
  }

  async function askWhetherPaid(): Promise<void> {
    const isDone = await confirm({
      title: t('cashier.isWeChatDone'),
      confirmText: t('cashier.done'),
      cancelText: t('cashier.payAgain'),
    })
    if (!isDone) return
    try {
      if (await queryOrder({ order_id: order.orderId })) exit.paidByWeChat()
      else exit.failed()
    } catch (reason) {
      // No response doesn't mean unpaid, so the question stays open.
      showFailure(reason)
      if (!needsLogin(reason)) delay(0, askWhetherPaid)
    }
  }

  function stopWaiting(): void {
    // Runs both after the delay and on unload. The flag makes the second run do nothing, so it
    // can't hide an indicator that something else has put up since.
    if (isWaiting) hideLoading()
    isWaiting = false
  }

  /** Returns whether the member has just come back from WeChat's page, in which case they are asked how it went. */
  function resumeAfterWeChat(): boolean {
    const leftFor = webStorage.get(PAY_RETURN)
    // Cleared before the comparison, so one departure is asked about once, and a number left by
    // another order goes too.
    if (leftFor) webStorage.set(PAY_RETURN, '')
    // A repeated call during the delay finds no number but still returns true, without starting a
    // second delay.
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

  return { payByWeChat, payByAlipay, resumeAfterWeChat }
}
