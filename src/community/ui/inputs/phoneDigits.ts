import type { Ref } from 'vue'
import { digitsOf, keepClean, withoutBlanks } from '@/kit/views/field'
import type { AccountType } from '../login/accounts'

const PHONE_LENGTH = 11

/** A number as the contacts copy it has spaces in it, and often the country code. */
const phoneDigits = (typed: string): string =>
  digitsOf(typed)
    .replace(/^86(?=1)/, '')
    .slice(0, PHONE_LENGTH)

/** Leaves only a phone number's digits in its field. */
export const keepPhoneDigits = (number: Ref<string>): void => keepClean(number, phoneDigits)

/** The same for a field that takes a phone number or an e-mail address. */
export function keepAccount(account: Ref<string>, type: () => AccountType): void {
  keepClean(account, (typed) => (type() === 'mobile' ? phoneDigits(typed) : withoutBlanks(typed)))
}
