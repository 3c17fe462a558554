import type { Ref } from 'vue'
import { digitsOf, keepClean, upTo, withoutBlanks } from '@/kit/views/field'
import type { AccountType } from '../login/accounts'

const PHONE_LENGTH = 11

/** A number as the contacts copy it has spaces in it, and often the country code. */
const phoneDigits = (typed: string, before: string): string =>
  upTo(PHONE_LENGTH, digitsOf(typed).replace(/^(00)?86(?=1)/, ''), before)

/** Leaves only a phone number's digits in its field. */
export const keepPhoneDigits = (number: Ref<string>): void => keepClean(number, phoneDigits)

/** The same for a field that takes a phone number or an e-mail address. */
export function keepAccount(account: Ref<string>, type: () => AccountType): void {
  keepClean(account, (typed, before) =>
    type() === 'mobile' ? phoneDigits(typed, before) : withoutBlanks(typed),
  )
}
