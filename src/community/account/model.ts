import type { AccountBindInfo } from '@/community/api/account'
import type { InitConfig } from '@/community/store'
import type { AccountType } from '@/community/ui/login/accounts'

/** Where a code goes. */
export type Channel = 'phone' | 'email'

export const readChannel = (type?: string): Channel | undefined =>
  type === 'phone' || type === 'email' ? type : undefined

export const accountTypeOf = (channel: Channel): AccountType => (channel === 'phone' ? 'mobile' : 'email')

/** The bound number or address as the back-end has encrypted it. The pages send only this. */
export const encryptedContact = (bound: AccountBindInfo, channel: Channel): string =>
  channel === 'phone' ? bound.phone_enc : bound.email_enc

/** The other channel, if the member has it and the site allows it. */
export function otherChannel(
  channel: Channel,
  bound: AccountBindInfo,
  { email, mobile_password }: InitConfig['login_set'],
): Channel | undefined {
  if (channel === 'phone') return email.status && bound.email ? 'email' : undefined
  return mobile_password.status && bound.phone ? 'phone' : undefined
}
