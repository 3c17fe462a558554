import { computed, reactive, ref, watch } from 'vue'
import { asNumber } from '@/kit/data'
import { isUnanswered } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { addressOf, onShow } from '@/kit/pages'
import { pageUrl } from '@/kit/pageUrl'
import { useAction, useRecord } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { decimalOf } from '@/kit/views/field'
import { getTipAlipayForm, getTipWeChatConfig } from '@/community/api/payments'
import { reward } from '@/community/api/posts'
import type { PostDetail } from '@/community/api/records/post'
import { getTokenSettings } from '@/community/api/wallet'
import {
  openTopUp,
  payFromWallet,
  payThroughProvider,
  payWithPoints,
  type TipChannel,
  unsettledOrder,
} from '@/community/cashier'
import { encrypt } from '@/community/core/cipherUtils'
import { Refused } from '@/community/core/http'
import { navToLoginUrl } from '@/community/core/login'
import { publicAddress } from '@/community/core/publicAddress'
import { open } from '@/community/core/routes'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { useDelay } from '@/community/ui/page/delay'
import { spinUntil, withSpinner } from '@/community/ui/page/spinner'
import { loadWallet, sellsTokens, tokenBalance, type WalletState } from '@/community/ui/payment/wallet'
import { POST_PAGE } from '@/community/ui/post/openPost'
import { basicConfig } from '../settings'
import { amountProblem, type Currency, currencyOf } from './model'
import { channelsFor, CUSTOM, loadKinds, loadPresets, sumOf, type TipKindEntry, unitOf } from './tipOptions'

export const PASSWORD_LENGTH = 6
const LEAVE_DELAY_MS = 1000

interface Steps {
  step: 'amount' | 'custom' | 'channel' | 'password'
  /** The order is for reading the post, not a tip. */
  isPostPay: boolean
  chosenKind?: Currency
  preset?: string
  input: string
  amount: number
  orderId: string
  chosenChannel?: TipChannel['paytype']
}

const firstSteps = (): Steps => ({ step: 'amount', isPostPay: false, input: '', amount: 0, orderId: '' })

export type Tip = ReturnType<typeof useTip>

/** The steps of the popup in which a reader tips the author, or pays to read the post. */
export function useTip(post: () => PostDetail, onPaid: () => unknown) {
  const delay = useDelay()
  const isShown = ref(false)
  const state = ref(firstSteps())
  const digits = ref('')
  const wallet = ref<{ rmb: number; token: number }>()
  /** A tip whose payment had no answer. The next one of that amount pays the same order, which is charged only once. */
  let unsettled: Pick<Steps, 'amount' | 'orderId'> | undefined
  const options = useRecord(async () => {
    const [presets, kinds] = await Promise.all([loadPresets(), loadKinds()])
    return { presets, kinds }
  })

  /** A single kind needs no choice. */
  const kind = computed(() => {
    const kinds = options.data?.kinds ?? []
    return state.value.chosenKind ?? (kinds.length === 1 ? kinds[0]?.type : undefined)
  })
  const currency = computed(() => kind.value ?? 'rmb')
  const unit = computed(() => unitOf(currency.value))
  const channels = computed(() => channelsFor(currency.value))
  const channel = computed(
    () =>
      (channels.value.find(({ paytype }) => paytype === state.value.chosenChannel) ?? channels.value[0])
        ?.paytype,
  )
  const isFromWallet = computed(() => channel.value === 'yue' || channel.value === 'virtual')
  const balance = computed(() =>
    currency.value === 'score'
      ? options.data?.kinds.find(({ type }) => type === 'score')?.num
      : wallet.value?.[currency.value],
  )
  const hasEnoughBalance = computed(
    () => (currency.value !== 'score' && !isFromWallet.value) || state.value.amount <= (balance.value ?? 0),
  )
  const purpose = computed(() =>
    t(state.value.isPostPay ? 'tipping.forPost' : 'tipping.forAuthor', {
      sum: sumOf(currency.value, state.value.amount),
    }),
  )
  const canGoBack = computed(() => state.value.step !== (state.value.isPostPay ? 'channel' : 'amount'))

  async function reloadWallet(): Promise<WalletState> {
    const loaded = await loadWallet()
    const { summary } = loaded
    if (summary) wallet.value = { rmb: asNumber(summary.enable_money), token: tokenBalance(summary) }
    return loaded
  }

  const updateBalance = () => reloadWallet().catch(() => {})

  /** Resolves with false if the member has to set up the wallet or to log in first. */
  async function readWallet(): Promise<boolean> {
    const wasShown = isShown.value
    const loaded = await reloadWallet()
    if (loaded.summary) return true
    // Whoever has closed the popup meanwhile isn't led anywhere.
    if (wasShown && !isShown.value) return false
    toast(loaded.info)
    if (loaded.obstacle === 'no_phone') return false
    const query = { status: 'tip', postId: post().id }
    isShown.value = false
    delay(LEAVE_DELAY_MS, () =>
      loaded.obstacle === 'no_password' ? open('/packageB/wallet/config_code', { query }) : navToLoginUrl(),
    )
    return false
  }

  /** One that was closed while its answer is under way comes back as it was. */
  function showRunning(): boolean {
    if (isBusy.value) isShown.value = true
    return isBusy.value
  }

  function openForTip(): void {
    if (showRunning() || !judgeLoginRedirect()) return
    state.value = firstSteps()
    isShown.value = true
    void options.restart()
  }

  async function openForOrder(orderId: string): Promise<void> {
    if (showRunning() || !(await spinUntil(readWallet()))) return
    const amount = asNumber(post().pay_set.pay_amount)
    state.value = {
      ...firstSteps(),
      step: 'channel',
      isPostPay: true,
      chosenKind: currencyOf(post()),
      amount,
      orderId,
    }
    isShown.value = true
  }

  function chooseKind({ type, num }: TipKindEntry): void {
    if (num !== undefined && num <= 0) toast(t('tipping.short.rmb'))
    else state.value.chosenKind = type
  }

  function choosePreset(preset: string): void {
    state.value.preset = preset
    if (preset === CUSTOM) void confirm()
  }

  /** Where a later visit to the post finds a tip in doubt. */
  const unsettledTip = () => unsettledOrder(`tip:${post().id}`)

  function noteOutcome(isInDoubt: boolean): void {
    const { isPostPay, amount, orderId } = state.value
    if (isPostPay) return
    unsettled = isInDoubt ? { amount, orderId } : undefined
    unsettledTip().remember(unsettled?.orderId)
  }

  function finish(message: string): void {
    noteOutcome(false)
    toast({ text: message, icon: 'success' })
    isShown.value = false
    onPaid()
  }

  async function order(amount: number): Promise<void> {
    const known = unsettled?.amount === amount ? unsettled.orderId : undefined
    // Another amount may be a change of the tip in doubt, and both would be taken.
    const paid = known ? undefined : await unsettledTip().findPaid()
    if (paid) return finish(paid.info)
    const orderId = known ?? (await reward({ amount, thread_id: post().id }))
    Object.assign(state.value, { step: 'channel', amount, orderId })
  }

  const confirm = useAction(async () => {
    const { step, preset, input } = state.value
    if (step === 'amount') {
      if (!preset) return toast(t('tipping.needsPreset'))
      if (!(await readWallet())) return
      if (preset === CUSTOM) state.value.step = 'custom'
      else await order(Number(preset))
    } else if (step === 'custom') {
      const amount = decimalOf(input)
      const problem = amountProblem(amount, basicConfig())
      if (problem) toast(problem)
      else await order(Number(amount))
    } else if (isFromWallet.value) state.value.step = 'password'
    else await pay()
  })

  /** Resolves with whether the order is paid now. */
  async function sendPayment(): Promise<boolean> {
    const { orderId } = state.value
    // The page may be reloaded before the answer comes.
    if (currency.value === 'score' || isFromWallet.value) noteOutcome(true)
    if (currency.value === 'score') await payWithPoints(orderId, basicConfig().reward_score_type)
    else if (channel.value === 'yue' || channel.value === 'virtual')
      await payFromWallet({ order_id: orderId, paytype: channel.value, password: encrypt(digits.value) })
    else return payOutside(orderId, channel.value === 'alipay' ? 'alipay' : 'wechat')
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
    noteOutcome(isUnanswered(reason))
    const isFinal = reason instanceof Refused && state.value.step === 'channel'
    if (isFinal && channel.value !== 'alipay') isShown.value = false
    // The balance may have been spent elsewhere.
    if (!isUnanswered(reason)) void updateBalance()
    throw reason
  }

  const pay = useAction(async () => {
    webStorage.set('touristBuy', true)
    const hasPaid = await sendPayment()
      .catch(payingFailed)
      .finally(() => (digits.value = ''))
    if (!hasPaid) return
    finish(t('postPay.paid'))
  })
  const isBusy = computed(() => confirm.isBusy || pay.isBusy)

  function typeDigits(typed: string): void {
    if (isBusy.value || !isShown.value) return
    digits.value = typed
    if (typed.length === PASSWORD_LENGTH) void pay()
  }

  function goBack(): void {
    const { step, preset } = state.value
    digits.value = ''
    if (step === 'password') state.value.step = 'channel'
    else state.value.step = step === 'channel' && preset === CUSTOM ? 'custom' : 'amount'
  }

  async function forgetPassword(): Promise<void> {
    isShown.value = false
    await open('/packageB/wallet/forget_code', { query: { status: 'tip' } })
  }

  const toRecharge = useAction(async () => {
    // The top-up page would close the post and lead to the "me" tab.
    const settings = await withSpinner(getTokenSettings())
    if (!sellsTokens(settings)) return toast(t('tipping.short.score', { unit: unit.value }))
    await openTopUp()
  })

  // Tokens may have been topped up.
  onShow(() => isShown.value && updateBalance())
  // A payment that is under way drops them itself.
  watch(isShown, () => isBusy.value || (digits.value = ''))

  // prettier-ignore
  return reactive({
    isShown, state, digits, options, kind, currency, unit, channels, channel, balance, hasEnoughBalance, purpose, canGoBack, isBusy,
    openForTip, openForOrder, chooseKind, choosePreset, confirm, typeDigits, goBack, forgetPassword, toRecharge,
  })
}
