/*
 * Leads a reader through a popup from an amount to a paid order, for a tip or for access to a
 * post. One state object holds the current step and the choices; currency, channel and balance are
 * derived from it, the loaded options and the wallet. openForTip starts at the amount, while
 * openForOrder brings an existing order and starts at the channel. confirm does the work of the
 * current step and moves on. useTipPayment orders and pays, reads the state through bill and
 * shares isShown, which either side may close.
 */
import { computed, reactive, ref } from 'vue'
import { asNumber } from '@/kit/data'
import { toast } from '@/kit/feedback'
import { onShow } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { decimalOf } from '@/kit/views/field'
import type { PostDetail } from '@/community/api/records/post'
import { getTokenSettings } from '@/community/api/wallet'
import { openTopUp, type TipChannel } from '@/community/cashier'
import { navToLoginUrl } from '@/community/core/login'
import { open } from '@/community/core/routes'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { useDelay } from '@/community/ui/page/delay'
import { spinUntil, withSpinner } from '@/community/ui/page/spinner'
import { loadWallet, sellsTokens, tokenBalance, type WalletState } from '@/community/ui/payment/wallet'
import { basicConfig } from '../settings'
import { amountProblem, type Currency, currencyOf } from './model'
import { channelsFor, CUSTOM, loadKinds, loadPresets, sumOf, type TipKindEntry, unitOf } from './tipOptions'
import { isFromWallet, useTipPayment } from './useTipPayment'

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
  const wallet = ref<{ rmb: number; token: number }>()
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
  // A chosen channel that the current currency doesn't offer is passed over for the first one it
  // does, and without channels the result is undefined.
  const channel = computed(
    () =>
      (channels.value.find(({ paytype }) => paytype === state.value.chosenChannel) ?? channels.value[0])
        ?.paytype,
  )
  const balance = computed(() =>
    currency.value === 'score'
      ? options.data?.kinds.find(({ type }) => type === 'score')?.num
      : wallet.value?.[currency.value],
  )
  // Payment outside the wallet needs no balance here. Otherwise an unknown balance counts as 0: a
  // tip of 5 through 'yue' fails until the wallet is read, and passes with 8 in it.
  const hasEnoughBalance = computed(
    () =>
      (currency.value !== 'score' && !isFromWallet(channel.value)) ||
      state.value.amount <= (balance.value ?? 0),
  )
  const purpose = computed(() =>
    t(state.value.isPostPay ? 'tipping.forPost' : 'tipping.forAuthor', {
      sum: sumOf(currency.value, state.value.amount),
    }),
  )
  // An order for the post starts at the channel, so it has no amount step to go back to.
  const canGoBack = computed(() => state.value.step !== (state.value.isPostPay ? 'channel' : 'amount'))

  async function reloadWallet(): Promise<WalletState> {
    const loaded = await loadWallet()
    const { summary } = loaded
    if (summary) wallet.value = { rmb: asNumber(summary.enable_money), token: tokenBalance(summary) }
    return loaded
  }

  // Failures are swallowed because its callers don't wait for it, and the last known balance then
  // stays.
  const updateBalance = () => reloadWallet().catch(() => {})

  /** Resolves with false if the member has to set up the wallet or to log in first. */
  async function readWallet(): Promise<boolean> {
    // openForOrder asks before the popup is open, so a hidden popup alone doesn't mean that it was
    // closed. The redirect is dropped only if it went from shown to hidden during the request.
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
    // True tells the callers to stop, so that a new opening doesn't reset the state, whose order
    // finish still reads after the payment.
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
    // A kind without a num is accepted; one with 0 or less gets the message and leaves the earlier
    // choice.
    if (num !== undefined && num <= 0) toast(t('tipping.short.rmb'))
    else state.value.chosenKind = type
  }

  function choosePreset(preset: string): void {
    state.value.preset = preset
    if (preset === CUSTOM) void confirm()
  }

  const { digits, order, pay, typeDigits } = useTipPayment({
    post,
    // Read anew at each call, so pay gets the order that orderTip stored last. The derived
    // currency and channel count here, not the raw choices.
    bill: () => ({ ...state.value, currency: currency.value, channel: channel.value }),
    isShown,
    onPaid,
    // The balance may have been spent elsewhere.
    onRefused: updateBalance,
  })

  // No order comes back when an earlier tip turns out to be paid. finish has then closed the
  // popup, and the step stays where it is.
  async function orderTip(amount: number): Promise<void> {
    const orderId = await order(amount)
    if (orderId) Object.assign(state.value, { step: 'channel', amount, orderId })
  }

  const confirm = useAction(async () => {
    const { step, preset, input } = state.value
    if (step === 'amount') {
      if (!preset) return toast(t('tipping.needsPreset'))
      // Comes before the order, so that a member who has to log in or set up the wallet first
      // leaves none behind.
      if (!(await readWallet())) return
      if (preset === CUSTOM) state.value.step = 'custom'
      else await orderTip(Number(preset))
    } else if (step === 'custom') {
      const amount = decimalOf(input)
      const problem = amountProblem(amount, basicConfig())
      if (problem) toast(problem)
      else await orderTip(Number(amount))
    } else if (isFromWallet(channel.value)) state.value.step = 'password'
    else await pay()
  })
  // typeDigits starts pay without confirm once the password is complete, so confirm.isBusy alone
  // would miss that payment.
  const isBusy = computed(() => confirm.isBusy || pay.isBusy)

  // With a custom amount the way back is password, channel, custom, amount; with a preset one,
  // custom is left out. The order stays in the state until orderTip replaces it.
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

  // prettier-ignore
  return reactive({
    isShown, state, digits, options, kind, currency, unit, channels, channel, balance, hasEnoughBalance, purpose, canGoBack, isBusy,
    openForTip, openForOrder, chooseKind, choosePreset, confirm, typeDigits, goBack, forgetPassword, toRecharge,
  })
}
