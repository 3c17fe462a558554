import { type Ref, watch } from 'vue'

const PHONE_LENGTH = 11

/** A number as the contacts copy it has spaces in it, and often the country code. */
const phoneDigits = (typed: string): string =>
  typed
    .replace(/\D/g, '')
    .replace(/^86(?=1)/, '')
    .slice(0, PHONE_LENGTH)

/** Leaves only a phone number's digits in its field. A limit on the field would cut a number that is pasted. */
export function keepPhoneDigits(number: Ref<string>, isPhone = () => true): void {
  watch(
    number,
    (typed) => {
      if (isPhone()) number.value = phoneDigits(typed)
    },
    { flush: 'post' },
  )
}
