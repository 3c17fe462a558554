import { computed, reactive, ref } from 'vue'
import { useCountdown } from '@/kit/countdown'
import { toast } from '@/kit/feedback'
import { useAction } from '@/kit/state'
import { getEmailSends, getVerifyCode } from '@/community/api/logins'
import { encrypt } from '@/community/core/cipherUtils'
import { accountType } from './accounts'

export const CODE_LENGTH = 6

/** Sends a code to a phone number or an e-mail address. Resolves with the text to show. */
export function requestCode(account: string, send_type: '' | 'forget' = ''): Promise<string> {
  return accountType(account) === 'email'
    ? getEmailSends({ email: encrypt(account), send_type })
    : getVerifyCode({ phone: encrypt(account), send_type })
}

export type CodeSender = ReturnType<typeof useCodeSender>

/** Sends one code at a time, and the next one only after a minute. `CodeField` and `CodeEntry` show it. */
export function useCodeSender(request: () => Promise<string>, options?: Parameters<typeof useAction>[1]) {
  const { left, isCounting, start } = useCountdown()

  const send = useAction(async () => {
    if (isCounting.value) return
    toast(await request())
    start()
  }, options)

  return reactive({
    /** From 59 down to 0. */
    count: computed(() => Math.max(left.value - 1, 0)),
    isCounting,
    send,
    /** For a code that the page before has sent. */
    startCountdown: start,
    /** Set it to send only after the puzzle has been solved. */
    isCaptchaShown: ref(false),
  })
}
