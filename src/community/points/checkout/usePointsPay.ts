/*
 * Takes the cash for a points order from the wallet or through WeChat. The page's query yields
 * `key`, which the payment requests, the paid check and the link to the order all use. A known
 * outcome goes through `paid` or `failed` into `leave`, which sets `isLeaving`, shows a message
 * and navigates after a delay. From then on `canPay` is false and giving up no longer navigates.
 */
import { computed, reactive, ref } from 'vue'
import { confirm, toast } from '@/kit/feedback'
import { getCurrentPages, onBackRequest, usePage } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { getPointsBillWeChatConfig, payPointsBillFromWallet, queryOrder } from '@/community/api/payments'
import { isWeChatUnbound, startWeChatBinding, usePasswordPrompt } from '@/community/cashier'
import { replace } from '@/community/core/routes'
import { isWeixin, weChatPayment } from '@/community/ui/browsers/weixin'
import { useDelay } from '@/community/ui/page/delay'
import type { PayChannel } from '@/community/ui/payment/paymentPlugin'
import { ORDER, SHOP } from '../links'

const EXIT_DELAY_MS = 1000

/**
 * Ends in undefined once the binding has been offered, so that `pay` finds no configuration and
 * stops there. Any reason other than an unbound account is thrown on.
 */
async function offerBinding(reason: unknown): Promise<undefined> {
  if (!isWeChatUnbound(reason)) throw reason
  if (!(await confirm({ title: t('pointsPay.notBound'), confirmText: t('pointsPay.bindNow') }))) return
  if (isWeixin()) await startWeChatBinding()
  else toast(t('pointsPay.needsWeChat'))
}

/** Paying the cash of a points order outside the cashier. */
export function usePointsPay() {
  const page = usePage()
  const { source, orderId = '', midkey = '', index } = page.query
  // A newly created order is known by `orderId`, and one reached in another way by `midkey`. If
  // the chosen one is missing, `key` is empty and `canPay` stays false.
  const key = source === 'createOrder' ? orderId : midkey
  const isFromList = source === 'orderList'
  const delay = useDelay()
  /** The outcome is known and the page is about to close. */
  const isLeaving = ref(false)

  function leave(message: string, go: () => unknown): void {
    isLeaving.value = true
    toast(message)
    delay(EXIT_DELAY_MS, go)
  }

  function paid(): void {
    // The list is the page just below this one, hence -2. That position only holds while this page
    // is on top, and the page found there may not offer the callback, so both are checked.
    const tellList = isFromList && page.isVisible && getCurrentPages().at(-2)?.payOrderSuccess
    if (typeof tellList === 'function') tellList(Number(index))
    leave(t('pointsPay.paid'), () => replace(ORDER, { query: { id: key } }))
  }

  const failed = () => leave(t('pointsPay.failed'), () => replace(SHOP))
  // A failed query counts as unpaid, so the wallet's own error is the one that gets thrown.
  const isPaid = () => queryOrder({ order_id: key }).catch(() => false)

  const prompt = usePasswordPrompt(async (password) => {
    await payPointsBillFromWallet(key, password).catch(async (reason) => {
      // The payment may have gone through although its response was lost.
      if (!(await isPaid())) throw reason
    })
    paid()
  })

  const pay = useAction(async (channel: PayChannel['type']) => {
    if (channel === 'alipay') return toast(t('pointsPay.noAlipay'))
    if (channel === 'yue') return prompt.ask()
    const jsConfig = await getPointsBillWeChatConfig(key).catch(offerBinding)
    // Both handlers go into one `then`, so an error thrown inside `paid` isn't taken for a failed
    // payment.
    if (jsConfig) await weChatPayment(jsConfig).then(paid, failed)
  })

  const giveUp = useAction(async () => {
    // A payment may finish, or the page may be hidden, while the question is open, so both are
    // checked after the answer.
    if ((await confirm({ content: t('pointsPay.giveUp') })) && page.isVisible && !isLeaving.value)
      await replace(SHOP)
  })

  // Coming from the list, going back needs no question and the handler returns true. Otherwise it
  // returns false and asks, except while leaving, when `leave` has already scheduled the
  // navigation.
  onBackRequest(() => {
    if (!isFromList && !isLeaving.value) void giveUp()
    return isFromList
  })

  const isBusy = computed(() => pay.isBusy || prompt.isBusy)
  return reactive({ prompt, pay, isBusy, canPay: computed(() => key !== '' && !isLeaving.value) })
}
