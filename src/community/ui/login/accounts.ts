import { t } from '@/kit/text'

export type AccountType = 'mobile' | 'email'

const PATTERNS = {
  mobile: /^1[13-9]\d{9}$/,
  email: /^[a-zA-Z\d]+([-_.][a-zA-Z\d]+)*@[a-zA-Z\d]+([-_.][a-zA-Z\d]+)*\.[a-z]{2,}$/,
}

export const accountType = (account: string): AccountType => (account.includes('@') ? 'email' : 'mobile')

export const isAccount = (account: string, type: AccountType): boolean => PATTERNS[type].test(account)

/** What to tell a person who has typed a malformed phone number or address. */
export function accountProblem(account: string, type: AccountType): string | undefined {
  if (isAccount(account, type)) return undefined
  return t(type === 'email' ? 'account.badEmail' : 'account.badPhone')
}
