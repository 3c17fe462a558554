import { ref } from 'vue'
import { bus } from '@/kit/bus'
import { confirm, toast } from '@/kit/feedback'
import { onBackRequest, type RouteOptions, usePage } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { cancelPay } from '@/community/api/payments'
import type { Destination } from '@/community/core/navigation'
import { historyBack, replaceOrReturn } from '@/community/core/navigation/back'
import { relaunch, type Route } from '@/community/core/routes'
import { usePickedBoard } from '@/community/store'
import { useUnsentText } from '@/community/ui/inputs/unsentText'
import { useDelay } from '@/community/ui/page/delay'
import { spinUntil } from '@/community/ui/page/spinner'
import {
  afterFailure,
  afterGivingUp,
  afterWalletPaid,
  afterWeChatPaid,
  asksBeforeLeaving,
  successTipKey,
} from './exits'
import { backToOpener, openCashier } from './openCashier'
import { isPricedInTokens, type Order, PayReturnRoute } from './order'
import { isPaid, unsettledOrder } from './payments'

declare module '@/kit/bus' {
  interface BusEvents {
    /** The page below may still ask for the money, and would do so for a moment when the member returns. */
    orderPaid: []
  }
}

const PROVIDER_EXIT_DELAY_MS = 1000
const WALLET_EXIT_DELAY_MS = 500
const SLOW_WALLET_EXIT_DELAY_MS = 1500

const { question, onlooker, box, fortune } = PayReturnRoute

type Go = (route: Route, options: RouteOptions) => Promise<unknown>

interface Options {
  /** The order is for a whole column. */
  isColumn: () => boolean
  /** A payment is under way. */
  isPaying: () => boolean
  /** A payment was tried here: without an answer, it may still have gone through. */
  hasTried: () => boolean
  onPaid?: () => unknown
}

export type Exit = ReturnType<typeof useExit>

/** The ways out of the cashier: paid, failed, or left unpaid. */
export function useExit(order: Order, { isColumn, isPaying, hasTried, onPaid }: Options) {
  const page = usePage()
  const delay = useDelay()
  const unsent = useUnsentText(order.unsentKey)
  /** The outcome is known and the page is about to close. */
  const isLeaving = ref(false)

  function leaveAfter(
    ms: number,
    message: string,
    { url, query }: Destination,
    go: Go = replaceOrReturn,
  ): void {
    if (isLeaving.value) return
    isLeaving.value = true
    toast(message)
    delay(ms, () => go(url, { query }))
  }

  function handOverSuccessTip(): void {
    const key = successTipKey(order)
    if (key) webStorage.set(key, order.successTip)
  }

  function settleOrder(): void {
    bus.emit('orderPaid')
    onPaid?.()
    handOverSuccessTip()
    if (order.unsentKey) unsent.value = ''
  }

  function paidByWeChat(message = t('cashier.paid')): void {
    settleOrder()
    leaveAfter(PROVIDER_EXIT_DELAY_MS, message, afterWeChatPaid(order, isColumn()))
  }

  function paidFromWallet(message: string): void {
    const { toPage, fid } = order
    const closesAllPages = toPage === question || toPage === onlooker
    const isSlow = closesAllPages || toPage === box || toPage === fortune
    settleOrder()
    if (toPage === question && fid)
      usePickedBoard().updateSelectedForum2({ fid: '', fname: '', tid: '', tname: '' })
    const delayMs = isSlow ? SLOW_WALLET_EXIT_DELAY_MS : WALLET_EXIT_DELAY_MS
    leaveAfter(delayMs, message, afterWalletPaid(order), closesAllPages ? relaunch : undefined)
  }

  /** The order turned out to be paid, by a channel that the page doesn't know. */
  function paidEarlier(): void {
    const finish = isPricedInTokens(order) ? paidFromWallet : paidByWeChat
    finish(t('cashier.paidEarlier'))
  }

  function failed(): void {
    leaveAfter(PROVIDER_EXIT_DELAY_MS, t('failure.payment'), afterFailure(order))
  }

  /** The last order for the same, if it was given up although it may be paid. */
  function givenUp() {
    const { toPage, fid, id, boxId, storeName } = order
    return unsettledOrder(`cashier:${[toPage, fid, id, boxId, storeName].join(':')}`)
  }

  /** Resolves with whether that one was paid. Then the member gets what they have bought, in place of another. */
  async function wasPaidBefore(): Promise<boolean> {
    const paid = await givenUp().findPaid()
    if (!paid) return false
    const { orderId } = paid
    // What was written may have changed since.
    await openCashier({ ...order, orderId, midKey: orderId, unsentKey: '' }, { replacing: true })
    return true
  }

  const goBack = useAction(async () => {
    if (isLeaving.value) return
    if (isPaying()) return toast(t('cashier.paying'))
    if (!asksBeforeLeaving(order)) return backToOpener(order.opener)
    const [confirmText, cancelText] = [t('cashier.leave'), t('cashier.stay')]
    const isConfirmed = await confirm({ content: t('cashier.giveUp'), confirmText, cancelText })
    const wasPaid = isConfirmed && hasTried() && (await spinUntil(isPaid(order.orderId)))
    if (!isConfirmed || isLeaving.value || isPaying() || !page.isVisible) return
    if (wasPaid) return paidEarlier()
    const { to, cancels } = afterGivingUp(order)
    // The back-end cancels unpaid orders by itself in the end, so a failure needn't hold the member back.
    if (cancels) {
      const { orderId } = order
      const { remember, forget } = givenUp()
      // Beforehand, since the next try may overtake a slow answer.
      if (hasTried()) remember(orderId)
      cancelPay({ orderId }).then(
        () => forget(orderId),
        () => {},
      )
    }
    await (to ? replaceOrReturn(to.url, to) : historyBack())
  })

  onBackRequest((by) => {
    if (by === 'program' || !(isPaying() || asksBeforeLeaving(order) || order.opener)) return true
    void goBack()
    return false
  })

  return {
    isLeaving,
    paidByWeChat,
    paidFromWallet,
    paidEarlier,
    wasPaidBefore,
    failed,
    goBack,
    handOverSuccessTip,
  }
}
