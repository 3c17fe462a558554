/*
 * Takes payment for a post or for a question's answers, and holds the tipping popup, which also
 * settles post orders in money or tokens. `goPay` and `confirmLook` send a guest to log in before
 * anything is ordered. Points are paid directly, while a look at answers may go on to the cashier.
 * Whether something is still to pay is read from the reloaded post.
 */
import { nextTick } from 'vue'
import { confirm, loadingHider, showLoading, toast } from '@/kit/feedback'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { payOrder } from '@/community/api/payments'
import { createPayOrder } from '@/community/api/posts'
import { doPayLook } from '@/community/api/questions'
import type { PaidLookSetting, PostDetail } from '@/community/api/records/post'
import {
  buyWithPoints,
  openCashier,
  PayChannelScope,
  PayReturnRoute,
  useWeChatBindingReturn,
} from '@/community/cashier'
import { unitAfter } from '@/community/core/format'
import { open } from '@/community/core/routes'
import { useAskToLogIn } from '@/community/ui/login/askToLogIn'
import { spinUntil } from '@/community/ui/page/spinner'
import { isIos } from '@/community/ui/payment/wallet'
import { isMember } from '@/community/ui/viewer'
import { basicConfig } from '../settings'
import { costsToLook, currencyOf } from './model'
import { useTip } from './useTip'

/** Whether the viewer can afford the answers. If not, says why. */
async function canAfford({ enough, pay_type_name }: PaidLookSetting): Promise<boolean> {
  // Where the wallet matters, `enough` is an object that tells whether it is open and whether its
  // balance suffices on iOS and elsewhere; otherwise it is a plain boolean.
  if (typeof enough === 'object' && !enough.isWalletOpen) {
    if (await confirm({ content: t('look.noWallet'), confirmText: t('look.activate') }))
      await open('/packageB/wallet/wallet')
    // False even if the member went to set up the wallet, so this try never goes on to a payment.
    return false
  }
  const isEnough =
    typeof enough === 'object' ? enough[isIos() ? 'walletIosEnough' : 'walletOtherEnough'] : enough
  if (!isEnough) toast(t('look.short', { name: pay_type_name }))
  return isEnough
}

/** Paying to read the post or a question's answers, and tipping. */
export function usePostPay(post: () => PostDetail, reloadPost: () => unknown) {
  const askToLogIn = useAskToLogIn()
  const tip = useTip(post, reloadPost)
  useWeChatBindingReturn()

  /** The payment may have gone through although its answer was lost, or on another page: the post tells. */
  const unless = (isOpen: () => boolean) => async (reason: unknown) => {
    // The order matters: `isOpen` has to see the new record. The reload fetches it and `nextTick`
    // lets Vue pass it on to where `post` reads it. Asked earlier, the old record would still
    // count as unpaid, and a payment that went through would be reported as failed.
    await reloadPost()
    await nextTick()
    if (!isOpen()) throw reason
  }

  async function unlock(): Promise<void> {
    const { id: tid, pay_set } = post()
    const createOrder = () => createPayOrder({ tid, payPrice: pay_set.pay_amount })
    // Anything but points goes to the popup, which takes over the finished order, so the steps
    // below are for points alone.
    if (currencyOf(post()) !== 'score') return tip.openForOrder(await spinUntil(createOrder()))

    const { com_thread_pay_score, com_thread_pay_score_name } = basicConfig()
    const content = t('postPay.pointsCost', {
      amount: pay_set.pay_amount,
      name: unitAfter(pay_set.pay_amount, com_thread_pay_score_name),
    })
    if (!(await confirm({ title: t('postPay.pointsTitle'), content }))) return
    showLoading('', { mask: true })
    // `finally` takes the mask away after a failure too, and before the success message appears.
    const { info } = await buyWithPoints({
      name: `post:${tid}`,
      createOrder,
      pay: (order_id) => payOrder({ order_id, paytype: 'integral', flag: com_thread_pay_score }),
    }).finally(loadingHider())
    toast({ text: info, icon: 'success' })
    await reloadPost()
  }

  const goPay = useAction(async () => {
    if (!isMember()) return askToLogIn()
    // A failure is dropped if the reloaded post no longer has `need_pay`.
    await unlock().catch(unless(() => !post().need_pay))
  })

  const confirmLook = useAction(async () => {
    if (!isMember()) return askToLogIn()
    const { id, answer_user } = post()
    const content = t('look.ask', {
      amount: answer_user.look.pay_score,
      name: unitAfter(answer_user.look.pay_score, answer_user.look.pay_type_name),
    })
    // Affordability comes first, so nobody is asked to confirm a price they can't pay.
    if (
      !(await canAfford(answer_user.look)) ||
      !(await confirm({ content, confirmText: t('postPay.confirm') }))
    )
      return

    const request = doPayLook({ tid: id, payPrice: answer_user.look.pay_score })
    // If the request failed but the answers turn out to be paid for, `order` is undefined. The
    // code then runs on to the success message below, as it does for an order without `needPay`.
    const order = await spinUntil(request).catch(unless(() => !costsToLook(post())))
    if (order?.needPay) {
      const { orderId, title, money, successTip } = order
      const [isType, toPage] = [PayChannelScope.tokenOnly, PayReturnRoute.onlooker]
      // An order that still needs paying goes to the cashier, and returning here skips the success
      // message and the reload.
      return () =>
        openCashier({
          orderId,
          type: 'question_look',
          storeName: title,
          isType,
          toPage,
          totalPrice: money,
          successTip,
          fid: id,
        })
    }
    toast(t('look.paid'))
    await reloadPost()
  })

  return { tip, goPay, confirmLook }
}
