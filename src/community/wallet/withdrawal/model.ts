import { asNumber } from '@/kit/data'
import type { Withdrawal } from '@/community/api/wallet'

const MIN_YUAN = 1

/** The text key of what is wrong with the amount. An unknown balance is left to the back-end. */
export function amountProblem(amount: string, balance: string | undefined): string | undefined {
  if (!/^\d+(\.\d{1,2})?$/.test(amount)) return 'withdrawal.badAmount'
  if (Number(amount) < MIN_YUAN) return 'withdrawal.tooLittle'
  return Number(amount) > asNumber(balance, Infinity) ? 'withdrawal.tooMuch' : undefined
}

export function formProblem(
  { amount, account, real_name }: Withdrawal,
  balance: string | undefined,
): string | undefined {
  if (!amount) return 'withdrawal.enterAmount'
  const missing = !account ? 'withdrawal.enterAccount' : !real_name ? 'withdrawal.enterName' : undefined
  return amountProblem(amount, balance) ?? missing
}
