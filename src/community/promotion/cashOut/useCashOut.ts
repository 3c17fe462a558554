import { reactive, ref, watch } from 'vue'
import { toast } from '@/kit/feedback'
import { onShow, useUntilVisible } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { doCashOut, myIncome, withdrawToWallet } from '@/community/api/promotion'
import { replace } from '@/community/core/routes'
import { useUnsentText } from '@/community/ui/inputs/unsentText'
import { useSellerGate } from '../useSellerGate'
import { type CashOutForm, formProblem, limitAmount, receiverOf } from './model'

const TEXT_FIELDS = ['cashNum', 'weixinAccount', 'weixinRealName', 'aliAccount', 'realName'] as const

export function useCashOut() {
  const untilVisible = useUntilVisible()
  const asSeller = useSellerGate()
  const income = useRecord(() => asSeller(myIncome), { quiet: true })

  const form: CashOutForm = reactive({
    activeTab: ref<CashOutForm['activeTab']>('wechat'),
    paymentCode: '',
    cashNum: useUnsentText('cashOut:amount', { isPrivate: true }),
    weixinAccount: useUnsentText('cashOut:weixinAccount', { isPrivate: true }),
    weixinRealName: useUnsentText('cashOut:weixinName', { isPrivate: true }),
    aliAccount: useUnsentText('cashOut:aliAccount', { isPrivate: true }),
    realName: useUnsentText('cashOut:aliName', { isPrivate: true }),
  })

  // After the field has shown what was typed; otherwise it would miss a change back to the same amount.
  watch(
    () => form.cashNum,
    (typed) => (form.cashNum = limitAmount(typed)),
    { flush: 'post' },
  )

  const submit = useAction(async () => {
    const problem = formProblem(form, income.data?.has_income)
    if (problem) return toast(t(problem))
    const num = Number(form.cashNum).toFixed(2)
    const receiver = receiverOf(form)
    await (receiver ? doCashOut(num, receiver) : withdrawToWallet(num))
    for (const field of TEXT_FIELDS) form[field] = ''
    const query = { to: receiver ? undefined : 'wallet' }
    await untilVisible()
    await replace('/packageB/promotion-center/cash-success', { query })
  })

  onShow(() => income.reload())

  return { income, form, submit }
}
