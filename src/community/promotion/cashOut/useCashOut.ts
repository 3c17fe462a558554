/*
 * Runs the cash-out form. The income is loaded through the seller gate and sets the limit that the
 * typed amount is checked against; a form without a problem is sent to the chosen account or the
 * wallet, and the member is then led to the success page.
 */
import { toRef } from 'vue'
import { toast } from '@/kit/feedback'
import { onShow } from '@/kit/pages'
import { afterRefusal, useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { keepClean } from '@/kit/views/field'
import { doCashOut, myIncome, withdrawToWallet } from '@/community/api/promotion'
import { replace } from '@/community/core/routes'
import { usePayoutForm } from '@/community/ui/payment/withdrawal/payoutForm'
import { useSellerGate } from '../useSellerGate'
import { formProblem, limitAmount, readCashOutForm, receiverOf } from './model'

export function useCashOut() {
  const asSeller = useSellerGate()
  const income = useRecord(() => asSeller(myIncome), { quiet: true })

  const { form, limitOf, send } = usePayoutForm(
    'cashOut',
    readCashOutForm,
    '/packageB/promotion-center/cash-record',
  )

  keepClean(toRef(form, 'cashNum'), limitAmount)

  const submit = useAction(async () => {
    const problem = formProblem(form, limitOf(income.data?.has_income))
    if (problem) return toast(t(problem))
    // Sent with two decimals in any case: "50" goes out as "50.00".
    const num = Number(form.cashNum).toFixed(2)
    // Undefined means the wallet; this one value picks the request below and also the `to` of the
    // success page.
    const receiver = receiverOf(form)
    const payOut = (firstTry: number) =>
      receiver ? doCashOut(num, receiver, firstTry) : withdrawToWallet(num, firstTry)
    // The earnings may have been paid out elsewhere.
    const sent = await send({ num, ...receiver }, payOut).catch(afterRefusal(income.reload))
    if (!sent) return
    if (sent.isRepeat) toast(t('payment.earlier.payout'))
    const query = { to: receiver ? undefined : 'wallet' }
    return () => replace('/packageB/promotion-center/cash-success', { query })
  })

  // Loads the income anew when the page is shown, as the limit may have changed in the meantime.
  onShow(() => income.reload())

  return { income, form, submit }
}
