/*
 * Runs the withdrawal form: it checks the amount while it is typed, checks the whole form on
 * submitting, asks for the wallet password, sends the payout and moves on to its plan or to the
 * records. The trimmed `withdrawal` is the one source for the checks, the confirmation note and
 * the request, so what the member confirms is what is sent. Both checks use the same limit,
 * derived from the balance.
 */
import { computed } from 'vue'
import { toast } from '@/kit/feedback'
import { onShow, usePage, useUntilVisible } from '@/kit/pages'
import { afterRefusal, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { decimalOf } from '@/kit/views/field'
import { getMyWallet, readWithdrawal, withdraw, type Withdrawal } from '@/community/api/wallet'
import { usePasswordPrompt } from '@/community/cashier'
import { replace } from '@/community/core/routes'
import { PAYMENT_TYPE } from '@/community/ui/payment/paymentPlugin'
import { usePayoutForm } from '@/community/ui/payment/withdrawal/payoutForm'
import { amountProblem, formProblem } from './model'

const RECORDS = '/packageB/wallet/withdraw_record'

export function useWithdrawal() {
  const page = usePage()
  const untilVisible = useUntilVisible()
  const wallet = useRecord(getMyWallet, { quiet: true })

  const { form, limitOf, send } = usePayoutForm('withdrawal', readWithdrawal, RECORDS)

  /** The opener's figure serves until the wallet has loaded. */
  const balance = computed(
    () => wallet.data?.enable_money ?? /^\d+(\.\d+)?$/.exec(page.query.amount ?? '')?.[0],
  )
  const withdrawal = computed<Withdrawal>(() => ({
    amount: decimalOf(form.amount),
    pay_type: form.pay_type,
    account: form.account.trim(),
    real_name: form.real_name.trim(),
  }))
  // A trailing point is dropped first, so that "12." is judged as "12" and isn't called wrong
  // halfway through typing. An empty amount gives an empty text rather than an error.
  const amountError = computed(() => {
    const typed = withdrawal.value.amount.replace(/\.$/, '')
    const problem = typed && amountProblem(typed, limitOf(balance.value))
    return problem && t(problem)
  })

  const note = computed(() =>
    t('withdrawal.confirm', {
      amount: withdrawal.value.amount,
      channel: PAYMENT_TYPE(withdrawal.value.pay_type) ?? '',
      account: withdrawal.value.account,
      name: withdrawal.value.real_name,
    }),
  )

  const prompt = usePasswordPrompt(async (password) => {
    // The same amount may have been typed in another way at the first try.
    const payout = { ...withdrawal.value, amount: Number(withdrawal.value.amount).toFixed(2) }
    // The amount has been brought to two decimals by now, so 5, 5.0 and 5.00 all go out as "5.00"
    // and count as the same payout.
    const sent = await send(payout, (firstTry) => withdraw(payout, password, firstTry)).catch(
      // The balance may have been spent elsewhere.
      afterRefusal(wallet.reload),
    )
    if (!sent) return
    const { id, info, isRepeat } = sent
    toast(isRepeat ? t('payment.earlier.payout') : info)
    // The member may have switched away while the payout was on its way, so the page is replaced
    // only once it is visible again.
    await untilVisible()
    if (id) await replace('/packageB/wallet/withdraw_plan', { query: { id } })
    else await replace(RECORDS)
  })

  function submit(): void {
    // Nothing is asked or sent while there is a problem, so the password prompt opens only for a
    // complete form.
    const problem = formProblem(withdrawal.value, limitOf(balance.value))
    if (problem) toast(t(problem))
    else prompt.ask()
  }

  onShow(() => wallet.reload())

  return { form, balance, amountError, note, prompt, submit }
}
