import { ref, type Ref, watch } from 'vue'
import { isUnanswered } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { addressOf, onShow } from '@/kit/pages'
import { pageUrl } from '@/kit/pageUrl'
import { useAction } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { getTipAlipayForm, getTipWeChatConfig } from '@/community/api/payments'
import { reward } from '@/community/api/posts'
import type { PostDetail } from '@/community/api/records/post'
import {
  payFromWallet,
  payThroughProvider,
  payWithPoints,
  type TipChannel,
  unsettledOrder,
} from '@/community/cashier'
import { encrypt } from '@/community/core/cipherUtils'
import { Refused } from '@/community/core/http'
import { onLaunched } from '@/community/core/launched'
import { publicAddress } from '@/community/core/publicAddress'
import { POST_PAGE } from '@/community/ui/post/openPost'
import { basicConfig } from '../settings'
import type { Currency } from './model'

export const PASSWORD_LENGTH = 6

type Channel = TipChannel['paytype']

interface Bill {
  orderId: string
  amount: number
  /** The order is for reading the post, not a tip. */
  isPostPay: boolean
  currency: Currency
  /** Points need none. */
  channel?: Channel
}

interface Options {
  post: () => PostDetail
  /** What was chosen. */
  bill: () => Bill
  /** The popup is open. It closes here once nothing is left to do in it. */
  isShown: Ref<boolean>
  onPaid: () => unknown
  onRefused: () => unknown
}

/** These ask for the pay password. */
export const isFromWallet = (channel?: Channel) => channel === 'yue' || channel === 'virtual'

/** Orders a tip, and pays for it or for reading the post. */
export function useTipPayment({ post, bill, isShown, onPaid, onRefused }: Options) {
  const digits = ref('')
  /** A tip whose payment had no answer. The next one of that amount pays the same order, which is charged only once. */
  let unsettled: Pick<Bill, 'amount' | 'orderId'> | undefined

  /** Where a later visit to the post finds a tip in doubt, until it is paid or gone. */
  const unsettledTip = () => unsettledOrder(`tip:${post().id}`)

  function finish(message: string): void {
    unsettled = undefined
    unsettledTip().forget(bill().orderId)
    toast({ text: message, icon: 'success' })
    isShown.value = false
    onPaid()
  }

  /** Resolves with the order, or with undefined if an earlier tip proves to be paid. */
  async function order(amount: number): Promise<string | undefined> {
    if (unsettled?.amount === amount) return unsettled.orderId
    // Another amount may be a change of the tip in doubt, and both would be taken.
    const paid = await unsettledTip().findPaid()
    if (!paid) return reward({ amount, thread_id: post().id })
    finish(paid.info)
    return undefined
  }

  /** Resolves with whether the order is paid now. */
  async function sendPayment({ orderId, amount, isPostPay, currency, channel }: Bill): Promise<boolean> {
    if (!isPostPay) {
      unsettled = { amount, orderId }
      // The page may be gone before the outcome is known: Alipay takes its place.
      unsettledTip().remember(orderId)
    }
    if (currency === 'score') await payWithPoints(orderId, basicConfig().reward_score_type)
    else if (isFromWallet(channel))
      await payFromWallet({ order_id: orderId, paytype: channel, password: encrypt(digits.value) })
    else return payOutside(orderId, channel === 'alipay' ? 'alipay' : 'wechat')
    return true
  }

  async function payOutside(orderId: string, provider: 'wechat' | 'alipay'): Promise<boolean> {
    const address = addressOf(pageUrl(POST_PAGE, { id: post().id }))
    const return_url = encodeURIComponent(`${publicAddress()}&pay_return=true`)
    const outcome = await payThroughProvider(provider, {
      orderId,
      weChatConfig: () => getTipWeChatConfig({ order_id: orderId, return_url }),
      alipayForm: () => getTipAlipayForm({ order_id: orderId, return_url: address, quit_url: address }),
      isWanted: () => isShown.value,
    })
    if (outcome !== 'failed') return outcome === 'paid'
    isShown.value = false
    throw new Error(t('failure.payment'))
  }

  /**
   * A refusal closes the popup, except at the password and with Alipay. After any other failure the outcome is unknown,
   * so it stays: another try then pays the same order and never a second one.
   */
  function payingFailed(reason: unknown): never {
    const { channel } = bill()
    if (reason instanceof Refused && !isFromWallet(channel) && channel !== 'alipay') isShown.value = false
    if (!isUnanswered(reason)) {
      unsettled = undefined
      onRefused()
    }
    throw reason
  }

  const pay = useAction(async () => {
    webStorage.set('touristBuy', true)
    const hasPaid = await sendPayment(bill())
      .catch(payingFailed)
      .finally(() => (digits.value = ''))
    if (hasPaid) finish(t('postPay.paid'))
  })

  function typeDigits(typed: string): void {
    if (pay.isBusy || !isShown.value) return
    digits.value = typed
    if (typed.length === PASSWORD_LENGTH) void pay()
  }

  // Alipay leads back here without a word.
  onShow(async () => {
    await onLaunched
    // A payment under way reports for itself.
    if (pay.isBusy) return
    const paid = await unsettledTip()
      .findPaid()
      .catch(() => undefined)
    if (paid) finish(t('postPay.paid'))
  })
  // A payment that is under way drops them itself.
  watch(isShown, () => pay.isBusy || (digits.value = ''))

  return { digits, order, pay, typeDigits }
}
