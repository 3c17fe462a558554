/*
 * Runs the payment of one order. WeChat and Alipay go through `payThroughProvider`, while balance
 * and tokens go through a password prompt that ends in `payFromWallet`. Known outcomes are passed
 * to `exit`, which settles the order and closes the page. In return, `exit` reads `isBusy` and
 * `hasTried` to decide what leaving means. Whenever the page shows, the wallet is loaded again and
 * the order may be checked for a payment made elsewhere.
 */
import { computed, reactive } from 'vue'
import { asNumber } from '@/kit/data'
import { toast } from '@/kit/feedback'
import { addressOf, onShow, usePage } from '@/kit/pages'
import { pageUrl } from '@/kit/pageUrl'
import { afterRefusal, useAction, useRecord } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import {
  type AmountDue,
  getAlipayForm,
  getColumnAmount,
  getMallAmount,
  getMallWeChatConfig,
  getPointsAmount,
  getPointsWeChatConfig,
  getWeChatConfig,
  startTokenPayment,
  type StoreOrder,
} from '@/community/api/payments'
import { encrypt } from '@/community/core/cipherUtils'
import { navToLoginUrl } from '@/community/core/login'
import type { Destination } from '@/community/core/navigation'
import { open } from '@/community/core/routes'
import { useDelay } from '@/community/ui/page/delay'
import type { PayChannel } from '@/community/ui/payment/paymentPlugin'
import { loadWallet, tokenBalance } from '@/community/ui/payment/wallet'
import { afterAlipayPaid, afterFailure } from './exits'
import { amountParts, type Funds, titleOf, withPointsDue } from './model'
import { type Order, PayReturnRoute } from './order'
import { isPaid, payFromWallet } from './payments'
import { payThroughProvider, type ProviderBill } from './providers'
import { useExit } from './useExit'
import { useOffer } from './useOffer'
import { usePasswordPrompt } from './usePasswordPrompt'
import { useWeChatBindingReturn } from './weChatBinding'
import { useWeChatPage } from './useWeChatPage'

const NOTICE_MS = 2000
const SET_PASSWORD_DELAY_MS = 1000

async function loadAmount({ type, orderId, totalPrice }: Order): Promise<AmountDue> {
  if (type === 'shop') return getMallAmount(orderId)
  if (type === 'book') return getColumnAmount(orderId)
  if (type === 'points') return getPointsAmount(orderId)
  return { amount: totalPrice, points: undefined, pointsName: '', is_column: false }
}

function weChatConfigOf({ type, toPage, midKey }: Order) {
  const { points, pointsShop, topUp, board, box, fortune } = PayReturnRoute
  const returnsTo = (...pages: number[]) => pages.includes(toPage)
  if (returnsTo(points)) return getPointsWeChatConfig(midKey)
  if (returnsTo(pointsShop)) return getPointsWeChatConfig(midKey, 'pay_shop_product')
  // `toPage` has been tried first, so an "event" order that returns to the points page never gets
  // here. A "token" order with `toPage` 9 counts as a community order, and a "shop" order without
  // a listed page falls through to the mall. So does any new feature that isn't added here.
  const isCommunityOrder = type === 'event' || returnsTo(topUp, board, box, fortune)
  return isCommunityOrder ? getWeChatConfig(midKey) : getMallWeChatConfig(midKey)
}

const addressOfPage = ({ url, query }: Destination) => addressOf(pageUrl(url, query))

/** The payment of one order, from loading its amount to leaving the page. */
export function useCashier(order: Order, onPaid?: () => unknown) {
  const page = usePage()
  const due = useRecord(() => loadAmount(order))
  const wallet = useRecord(loadWallet, { quiet: true })
  const offer = useOffer(order)
  /** With the points that the back-end will take, which its opener may not have shown. */
  const dueOrder = computed(() => (due.data ? withPointsDue(order, due.data) : order))
  const isColumn = () => due.data?.is_column ?? false
  // These are functions because `isBusy` and `hasTried` are declared further down: reading them
  // here would throw, and a copy of `hasTried` would stay false.
  const exit = useExit(order, { isColumn, isPaying: () => isBusy.value, hasTried: () => hasTried, onPaid })
  const weChatPage = useWeChatPage(order, exit)
  const delay = useDelay()

  // Set by `pay` before it opens the prompt, and read once the password has been entered.
  let paytype: StoreOrder['paytype'] = 'yue'
  // Never returns to false. From then on, giving up first asks whether the order was paid after
  // all.
  let hasTried = false
  let hasOfferedPassword = false

  const bill: ProviderBill = {
    orderId: order.orderId,
    weChatConfig: () => weChatConfigOf(order),
    leaveForWeChat: weChatPage.leave,
    // Built at the moment of paying, when `isColumn` can draw on the loaded amount.
    alipayForm: () =>
      getAlipayForm({
        order_id: order.orderId,
        return_url: addressOfPage(afterAlipayPaid(order, isColumn())),
        quit_url: addressOfPage(afterFailure(order)),
      }),
    // Asked again after each load, so that no payment comes up over another page.
    isWanted: () => page.isVisible,
  }

  // Empty until the wallet has loaded, which keeps an unknown balance apart from a balance of 0.
  const funds = computed<Funds>(() => {
    const summary = wallet.data?.summary
    return summary ? { balance: asNumber(summary.enable_money), tokens: tokenBalance(summary) } : {}
  })

  const prompt = usePasswordPrompt(
    async (password) => {
      // `payFromWallet` has already looked up the order after a failure, so a rejection here means
      // that no payment could be confirmed.
      const payment = payFromWallet({ order_id: order.orderId, paytype, password })
      // The balance may have been spent elsewhere.
      exit.paidFromWallet(await payment.catch(afterRefusal(wallet.reload)))
    },
    { withToast: true },
  )

  async function payOutside(channel: 'wechat' | 'alipay'): Promise<void> {
    // Undefined leaves the page as it is, for another try. "left" by WeChat needs nothing here
    // either, as `weChatPage.resume` handles the return.
    const outcome = await payThroughProvider(channel, bill)
    if (outcome === 'paid') exit.paidByWeChat()
    else if (outcome === 'failed') exit.failed()
    // Alipay doesn't return to the cashier, so this is the last chance.
    else if (outcome === 'left' && channel === 'alipay') exit.handOverSuccessTip()
  }

  const pay = useAction(async (channel: PayChannel['type']) => {
    // Comes before anything is charged: if an order given up earlier for the same thing was paid,
    // its cashier replaces this one. While nobody can tell, this rejects and the payment stops
    // here.
    if (await exit.wasPaidBefore()) return
    webStorage.set('touristBuy', true)
    // Set before any request goes out, so that a payment whose answer gets lost still counts as
    // tried.
    hasTried = true
    if (channel === 'wechat' || channel === 'alipay') return payOutside(channel)
    // It may not have loaded, or not since the member set it up on the page above.
    if (!wallet.data?.summary?.status) await wallet.reload()
    // The member may have left during the reload, and neither the login nor the prompt should then
    // open.
    if (!page.isVisible) return
    const { data } = wallet
    if (data?.obstacle === 'need_login') return navToLoginUrl()
    // Only the balance needs the wallet's status. Tokens without it go on to the prompt, unless
    // there is an obstacle.
    if (data?.obstacle || (channel === 'yue' && !data?.summary?.status))
      return open('/packageB/wallet/wallet')
    // A failure here doesn't hold up the prompt, whose password goes out with `payFromWallet`.
    if (channel === 'virtual') {
      // Its response says nothing.
      await startTokenPayment({ order_id: order.orderId, paytype: channel, password: encrypt('') }).catch(
        () => {},
      )
    }
    paytype = channel
    prompt.ask()
  })

  // `pay` is over once the prompt has been asked for, so the payment that follows is covered by
  // the prompt's own flag.
  const isBusy = computed(() => pay.isBusy || prompt.isBusy)

  function offerToSetPassword(): void {
    // Offered at most once per opening of the cashier, although `onShow` calls this on each
    // return.
    if (wallet.data?.obstacle !== 'no_password' || hasOfferedPassword || exit.isLeaving.value) return
    hasOfferedPassword = true
    toast({ text: wallet.data.info, duration: NOTICE_MS })
    delay(SET_PASSWORD_DELAY_MS, async () => {
      // Checked again because the member may have begun to pay, or the page to close, during the
      // delay.
      if (!pay.isBusy && !exit.isLeaving.value) await open('/packageB/wallet/config_code')
    })
  }

  useWeChatBindingReturn()
  onShow(async () => {
    const isBackFromWeChat = weChatPage.resume()
    // Coming back from WeChat proves a try, and `||=` keeps an earlier one from being lost.
    hasTried ||= isBackFromWeChat
    // Paying may have gone on elsewhere, or before a reload. A payment under way reports for itself.
    const mayBePaid = order.orderId !== '' && !isBackFromWeChat && !isBusy.value
    // All three run side by side. A condition that is false stands in for its request, so an
    // amount that is already known isn't loaded again.
    const [wasPaid] = await Promise.all([
      mayBePaid && isPaid(order.orderId),
      wallet.reload(),
      due.data?.amount === undefined && due.reload(),
    ])
    if (wasPaid) exit.paidEarlier()
    else if (!isBackFromWeChat) offerToSetPassword()
  })

  const purpose = computed(() => {
    // Until the amount has loaded, the text is made with 0.
    const amount = amountParts(dueOrder.value, due.data?.amount ?? 0, offer.value.tokenName).join('')
    return t('cashier.payFor', { amount, title: titleOf(order) })
  })

  // `reactive` unwraps the refs, so the page reads `isBusy` or `offer` without `.value`.
  return reactive({
    order: dueOrder,
    offer,
    purpose,
    due,
    funds,
    prompt,
    isBusy,
    isLeaving: exit.isLeaving,
    pay,
    goBack: exit.goBack,
  })
}
