import { UserUtil } from '@/phone/core/http'
import { settings } from '@/phone/core/settings'

/** Where a verification code is sent. */
export type Contact = 'phone' | 'email'

/** The domestic app knows its riders by phone number, the overseas app by e-mail address. */
export const EDITION_CONTACT: Contact = settings.appModel === 'Overseas' ? 'email' : 'phone'

/** The logged-in rider's number or address, or "". */
export function ownAddress(contact: Contact): string {
  return UserUtil.get()?.[contact === 'phone' ? 'telephone' : 'email'] ?? ''
}

export interface Verification {
  address: string
  code: string
}

/** The text key of the first thing that is missing. */
export function verificationFault(contact: Contact, { address, code }: Verification): string | undefined {
  if (!address) return contact === 'phone' ? 'app.appTip18' : 'app.appTip98'
  return code ? undefined : 'app.appTip19'
}
