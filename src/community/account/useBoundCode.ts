/*
 * Sends a verification code to a phone or address that is already bound to the member, and checks
 * it before a flow moves on. `useBoundCode` loads the bound contacts, lets the caller's
 * `firstChannel` choose between phone and email, and derives the contact and the alternative
 * channel from that choice. `useBoundCheck` builds on it for the purposes in `CHECKS`: its
 * `submit` checks the typed code, shows a toast and calls `next` after a pause.
 */
import { computed, reactive, ref } from 'vue'
import { toast } from '@/kit/feedback'
import { showFailure, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import type { AccountBindInfo } from '@/community/api/account'
import {
  bindingEmailSend,
  checkEmailCode,
  checkPhoneCode,
  checkVerifyBindDel,
} from '@/community/api/security'
import { getEmailSends, getVerifyCode, quickVerify } from '@/community/api/logins'
import { Refused } from '@/community/core/http'
import { useAccount, useInit } from '@/community/store'
import { useCodeSender } from '@/community/ui/login/codes'
import { useDelay } from '@/community/ui/page/delay'
import { accountTypeOf, type Channel, encryptedContact, otherChannel } from './model'
import { useBoundAccounts } from './useBoundAccounts'

type Purpose = 'contact' | 'password' | 'cancellation'

const sms = (phone: string) => getVerifyCode({ phone })
const mail = (email: string) => getEmailSends({ email, send_type: 'email' })

const SEND: Record<Purpose, Record<Channel, (contact: string) => Promise<string>>> = {
  contact: { phone: sms, email: bindingEmailSend },
  password: { phone: sms, email: mail },
  cancellation: { phone: (phone) => quickVerify({ phone }), email: mail },
}

const CHECKS = {
  contact: { checkEmail: checkVerifyBindDel, pauseMs: 1000 },
  password: { checkEmail: checkEmailCode, pauseMs: 1500 },
}

/** A code to the member's own phone or address. One countdown serves both channels. */
export function useBoundCode(purpose: Purpose, firstChannel: (bound: AccountBindInfo) => Channel) {
  const account = useAccount()
  const init = useInit()
  const channel = ref<Channel>('phone')
  const code = ref('')
  const record = useBoundAccounts((bound) => (channel.value = firstChannel(bound)))

  // The encrypted contact is what the requests carry. `shown` is the readable counterpart, for
  // display and for `next`.
  const contact = computed(() => encryptedContact(account.accountBindInfo, channel.value))
  const shown = computed(() => record.data?.[channel.value] ?? '')
  const other = computed(() => otherChannel(channel.value, account.accountBindInfo, init.config.login_set))

  const sender = useCodeSender(() => SEND[purpose][channel.value](contact.value), {
    onFailure(reason) {
      showFailure(reason)
      // A text message that the back-end refuses for a cancellation starts the countdown as well.
      // Other failures are just shown here.
      if (reason instanceof Refused && purpose === 'cancellation' && channel.value === 'phone')
        sender.startCountdown()
    },
  })

  return reactive({ record, channel, other, contact, shown, code, sender })
}

export type BoundCheck = ReturnType<typeof useBoundCheck>

/** Proves with a code that the member can be reached, and then goes on to `next`. */
export function useBoundCheck(
  purpose: keyof typeof CHECKS,
  firstChannel: (bound: AccountBindInfo) => Channel,
  next: (channel: Channel, shown: string) => Promise<unknown>,
) {
  const state = useBoundCode(purpose, firstChannel)
  const delay = useDelay()
  const { checkEmail, pauseMs } = CHECKS[purpose]

  const submit = useAction(async () => {
    // Copied before the first await, so `next` gets the channel and contact that were checked,
    // even if the state changes during the pause.
    const { channel, shown, contact, code } = state
    const check = channel === 'phone' ? checkPhoneCode : checkEmail
    // The field is called `phone` for both channels: by email it holds the encrypted address, and
    // `type` tells the two apart.
    await check({ phone: contact, quick_verify: code, type: accountTypeOf(channel) })
    toast(t('security.checked'))
    // Busy until the next page opens: a second tap would send a code that is used up.
    await new Promise((resolve) => delay(pauseMs, () => resolve(next(channel, shown))))
  })

  return Object.assign(state, { submit })
}
