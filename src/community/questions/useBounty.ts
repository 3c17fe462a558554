/*
 * Holds the state of a bounty form: the kind of reward, the type of points, the amount and what
 * the member can afford. The first load of the summary fills the form from the picked reward,
 * while later loads, made when the page shows again, only renew the balance and leave the input
 * alone. What the form shows is derived from `kind`, `typeId` and `amount` together with that
 * summary. Confirming checks the amount against the limit, writes it to the picked-reward store
 * and goes back; too high an amount ends in a notice or an offer to top up.
 */
import { computed, reactive, ref } from 'vue'
import { confirm, toast } from '@/kit/feedback'
import { number } from '@/kit/fields'
import { onShow, usePage } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { getUserScore, type UserScoreSummary } from '@/community/api/questions'
import { getTokenSettings } from '@/community/api/wallet'
import { openTopUp } from '@/community/cashier'
import { onLaunched } from '@/community/core/launched'
import { historyBack, useWayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import { NOTICE_MS, useDelay } from '@/community/ui/page/delay'
import { withSpinner } from '@/community/ui/page/spinner'
import { sellsTokens } from '@/community/ui/payment/wallet'
import { tokenName } from '@/community/ui/viewer'
import { adjustment, bountyLimit, cleanAmount, cleanBounty, type PayKind, TOKEN } from './model'
import { usePickedReward } from './store'

/** The bounty that is being chosen. It reaches the editor only when it is confirmed, and nothing is charged here. */
export function useBounty() {
  const { editType = '', editScore } = usePage().query
  const published = { id: editType, amount: number(editScore) }
  const picked = usePickedReward()
  const later = useDelay()
  useWayBack()

  const kind = ref<PayKind>('points')
  const typeId = ref('')
  const amount = ref('')

  const summary = useRecord(async (): Promise<UserScoreSummary> => {
    await onLaunched
    const loaded = await getUserScore()
    // `summary.data` is still empty at this point, so `start` gets the loaded record passed in.
    // Without the condition, each return to the page would overwrite what the member has typed.
    if (!summary.data) start(loaded)
    return loaded
  })

  const kinds = computed(() => {
    const offered: PayKind[] = ['points', 'token']
    return offered.filter((name) => (name === 'token' ? summary.data?.openMoney : summary.data?.openScore))
  })
  const id = computed(() => (kind.value === 'token' ? TOKEN : typeId.value))
  const typeOf = (wanted: string) => summary.data?.scoreType.find((type) => type.id === wanted)
  const nameOf = (wanted: string): string => (wanted === TOKEN ? tokenName() : (typeOf(wanted)?.name ?? ''))

  const balance = computed(() => {
    const { wallet, scoreInfo } = summary.data ?? {}
    const tokens = systemInfo().os === 'ios' ? wallet?.token_ios : wallet?.token_other
    // A type without an entry in `scoreInfo` counts as 0, and a negative balance is raised to 0,
    // so -5 gives 0.
    return Math.max(0, (kind.value === 'token' ? tokens : scoreInfo?.[typeOf(id.value)?.flag ?? '']) ?? 0)
  })
  const limit = computed(() => bountyLimit(published, { id: id.value, amount: balance.value }))

  const balanceText = computed(() => {
    const available = t('bounty.available', { name: nameOf(id.value), balance: balance.value })
    // Above 0 the member gets something back from the published bounty, below 0 they pay more, and
    // at 0 only the balance shows. The amount is made absolute because the chosen text already
    // tells the direction.
    const returned = adjustment(published, { id: id.value, amount: number(amount.value) })
    const change = { name: nameOf(published.id), amount: Math.abs(returned) }
    return returned ? available + t(returned > 0 ? 'bounty.refund' : 'bounty.topUp', change) : available
  })

  function start({ openScore, openMoney, scoreType, isWalletOpen }: UserScoreSummary): void {
    if (!openScore && !openMoney) {
      toast(t('bounty.unavailable'))
      return later(NOTICE_MS, historyBack)
    }
    const stored = picked.selectedReward
    // Tokens are preselected if they are open and either points are not or the stored reward is in
    // tokens. With both open and a type of points stored, this gives 'points'.
    kind.value = openMoney && (!openScore || stored.id === TOKEN) ? 'token' : 'points'
    typeId.value = (scoreType.find((type) => type.id === stored.id) ?? scoreType[0])?.id ?? ''
    // `Infinity` because `limit` still works from an empty summary here, with a balance of 0, and
    // could cut down a stored amount. With a closed wallet the amount stays empty.
    if (kind.value === 'token' && !isWalletOpen) void offerActivation()
    else amount.value = cleanBounty(stored.score, kind.value, Infinity)
  }

  async function offerActivation(): Promise<void> {
    const content = t('bounty.walletClosed', { name: tokenName() })
    if (await confirm({ content, confirmText: t('bounty.activate') })) await open('/packageB/wallet/wallet')
  }

  function chooseKind(chosen: PayKind): void {
    kind.value = chosen
    // No limit is passed here, so `submit` has to compare the amount with the new balance itself.
    amount.value = cleanAmount(amount.value, chosen)
    if (chosen === 'token' && !summary.data?.isWalletOpen) void offerActivation()
  }

  const submit = useAction(async () => {
    const [name, score] = [nameOf(id.value), number(amount.value)]
    if (!score) return toast(t('bounty.noAmount', { name }))
    if (score <= limit.value) {
      picked.updateSelectedReward({ id: id.value, name: nameOf(id.value), score: String(score) })
      return historyBack()
    }
    // Where tokens aren't sold, the top-up page would close the editor and lead to the "me" tab.
    const canTopUp = kind.value === 'token' && sellsTokens(await withSpinner(getTokenSettings()))
    // Being short of points always ends in this notice, and so does being short of tokens where
    // they aren't sold.
    if (!canTopUp) return toast(t('bounty.pointsShort', { name }))
    const question = { content: t('bounty.tokensShort', { name }), confirmText: t('bounty.recharge') }
    if (await confirm(question)) await openTopUp()
  })

  // Also on the way back from the wallet, where the balance may have changed.
  onShow(() => summary.reload())

  const form = reactive({ kinds, kind, typeId, amount, balanceText, name: computed(() => nameOf(id.value)) })
  // Reads the kind and the limit at each call, so it follows a switch between points and tokens.
  const clean = (typed: string): string => cleanBounty(typed, kind.value, limit.value)
  return { summary, form, clean, chooseKind, submit }
}
