import { computed, reactive, ref } from 'vue'
import { toast } from '@/kit/feedback'
import { onShow, usePage } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getMyWallet, withdraw, type Withdrawal } from '@/community/api/wallet'
import { usePasswordPrompt } from '@/community/cashier'
import { replace } from '@/community/core/routes'
import { useUnsentText } from '@/community/ui/inputs/unsentText'
import { PAYMENT_TYPE } from '@/community/ui/payment/paymentPlugin'
import { amountProblem, formProblem } from './model'

export function useWithdrawal() {
  const page = usePage()
  const wallet = useRecord(getMyWallet, { quiet: true })

  const channel = ref<Withdrawal['pay_type']>('wechat')
  const amount = useUnsentText('withdrawal:amount', { isPrivate: true })
  const account = useUnsentText('withdrawal:account', { isPrivate: true })
  const name = useUnsentText('withdrawal:name', { isPrivate: true })

  /** The opener's figure serves until the wallet has loaded. */
  const balance = computed(
    () => wallet.data?.enable_money ?? /^\d+(\.\d+)?$/.exec(page.query.amount ?? '')?.[0],
  )
  const form = computed<Withdrawal>(() => ({
    amount: amount.value.trim(),
    pay_type: channel.value,
    account: account.value.trim(),
    real_name: name.value.trim(),
  }))
  const amountError = computed(() => {
    const typed = form.value.amount.replace(/\.$/, '')
    const problem = typed && amountProblem(typed, balance.value)
    return problem && t(problem)
  })

  const note = computed(() =>
    t('withdrawal.confirm', {
      amount: form.value.amount,
      channel: PAYMENT_TYPE(form.value.pay_type) ?? '',
      account: form.value.account,
      name: form.value.real_name,
    }),
  )

  const prompt = usePasswordPrompt(async (password) => {
    const { id, info } = await withdraw(form.value, password)
    for (const text of [amount, account, name]) text.value = ''
    toast(info)
    if (page.isVisible) await replace('/packageB/wallet/withdraw_plan', { query: { id } })
  })

  function submit(): void {
    const problem = formProblem(form.value, balance.value)
    if (problem) toast(t(problem))
    else prompt.ask()
  }

  onShow(() => wallet.reload())

  return reactive({ channel, amount, account, name, balance, amountError, note, prompt, submit })
}
