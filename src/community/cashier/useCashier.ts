import { computed, reactive } from 'vue'
import { toast } from '@/kit/feedback'
import { onShow, usePage } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import {
  type AmountDue,
  getColumnAmount,
  getMallAmount,
  getPointsAmount,
  payOrder,
  queryOrder,
  storePayOrder,
  type StoreOrder,
} from '@/community/api/payments'
import { encrypt } from '@/community/core/cipherUtils'
import { open } from '@/community/core/routes'
import { useDelay } from '@/community/ui/page/delay'
import type { PayChannel } from '@/community/ui/payment/paymentPlugin'
import { loadWallet, tokenBalance } from '@/community/ui/payment/wallet'
import type { Funds } from './model'
import type { Order } from './order'
import { useExit } from './useExit'
import { usePasswordPrompt } from './usePasswordPrompt'
import { useProviders } from './useProviders'

const NOTICE_MS = 2000
const SET_PASSWORD_DELAY_MS = 1000

async function loadAmount({ type, orderId, totalPrice }: Order): Promise<AmountDue> {
  if (type === 'shop') return getMallAmount(orderId)
  if (type === 'book') return getColumnAmount(orderId)
  return type === 'points' ? getPointsAmount(orderId) : { amount: totalPrice, is_column: false }
}

/** The payment of one order, from loading its amount to leaving the page. */
export function useCashier(order: Order) {
  const page = usePage()
  const due = useRecord(() => loadAmount(order))
  const wallet = useRecord(loadWallet, { quiet: true })
  const isColumn = () => due.data?.is_column ?? false
  const exit = useExit(order, isColumn)
  const providers = useProviders(order, exit, isColumn)
  const delay = useDelay()

  let paytype: StoreOrder['paytype'] = 'yue'
  let hasOfferedPassword = false

  const funds = computed<Funds>(() => {
    const summary = wallet.data?.summary
    return summary ? { balance: Number(summary.enable_money), tokens: tokenBalance(summary) } : {}
  })

  /** False also if there is no response: the back-end charges an order only once, whatever is sent next. */
  const isPaid = () => queryOrder({ order_id: order.orderId }).catch(() => false)

  const prompt = usePasswordPrompt(async (password) => {
    try {
      const { status, info } = await storePayOrder({ order_id: order.orderId, paytype, password })
      if (!status) throw new Error(info || t('cashier.failed'))
      exit.paidFromWallet(info)
    } catch (reason) {
      // This or an earlier try may have gone through although its response was lost.
      if (!(await isPaid())) throw reason
      exit.paidFromWallet(t('cashier.paid'))
    }
  })

  const pay = useAction(async (channel: PayChannel['type']) => {
    webStorage.set('touristBuy', true)
    if (channel === 'wechat' || channel === 'alipay') {
      if (await isPaid()) return exit.paidEarlier()
      if (!page.isVisible) return
      return channel === 'wechat' ? providers.payByWeChat() : providers.payByAlipay()
    }
    if (channel === 'yue') {
      // A wallet that failed to load may well be ready to pay.
      if (!wallet.data) await wallet.reload()
      if (!page.isVisible) return
      if (!wallet.data?.summary?.status) return open('/packageB/wallet/wallet')
    }
    if (channel === 'virtual') {
      // The back-end expects this request first; its response says nothing.
      await payOrder({ order_id: order.orderId, paytype: channel, password: encrypt('') }).catch(() => {})
    }
    paytype = channel
    prompt.ask()
  })

  const isBusy = computed(() => pay.isBusy || prompt.isBusy)

  function offerToSetPassword(): void {
    if (wallet.data?.obstacle !== 'no_password' || hasOfferedPassword || exit.isLeaving.value) return
    hasOfferedPassword = true
    toast({ text: wallet.data.info, duration: NOTICE_MS })
    delay(SET_PASSWORD_DELAY_MS, async () => {
      if (!pay.isBusy && !exit.isLeaving.value) await open('/packageB/wallet/config_code')
    })
  }

  onShow(async () => {
    const isBackFromWeChat = providers.resumeAfterWeChat()
    // Paying may have gone on elsewhere, or before a reload. A payment under way reports for itself.
    const mayBePaid = order.orderId !== '' && !isBackFromWeChat && !isBusy.value
    const [wasPaid] = await Promise.all([
      mayBePaid && isPaid(),
      wallet.reload(),
      due.data?.amount === undefined && due.reload(),
    ])
    if (wasPaid) exit.paidEarlier()
    else if (!isBackFromWeChat) offerToSetPassword()
  })

  return reactive({
    due,
    funds,
    prompt,
    isBusy,
    isLeaving: exit.isLeaving,
    pay,
    goBack: exit.goBack,
  })
}
