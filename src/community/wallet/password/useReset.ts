/*
 * Runs the form that replaces a forgotten pay password. The bound account is loaded first, for the
 * phone number; a code is then requested for it, and the code is submitted together with the
 * encrypted new password. Both requests are wrapped in useAction, and watchers keep the two inputs
 * to digits. After a success the form is emptied and the page is left once the notice has had its
 * time.
 */
import { computed, reactive, ref, watch } from 'vue'
import { useCountdown } from '@/kit/countdown'
import { toast } from '@/kit/feedback'
import { onLoad, usePage } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { digitsOf, keepClean, upTo } from '@/kit/views/field'
import { getBindAccount } from '@/community/api/account'
import { getVerifyCode } from '@/community/api/logins'
import { resetPayPassword } from '@/community/api/wallet'
import { encrypt } from '@/community/core/cipherUtils'
import { Refused } from '@/community/core/http'
import { returnToOpener } from '@/community/core/navigation/back'
import { replace } from '@/community/core/routes'
import { NOTICE_MS, useDelay } from '@/community/ui/page/delay'

const CODE_LENGTH = 6
const PASSWORD_LENGTH = 6

/** Replacing a forgotten pay password, with a code that is sent to the member's phone. */
export function useReset() {
  const isFromTip = usePage().query.status === 'tip'

  const account = useRecord(getBindAccount)
  const countdown = useCountdown()
  const delay = useDelay()
  const verify = ref('')
  const password = ref('')

  const getVerify = useAction(async () => {
    // Uses the account loaded with the page, or asks for it now if that hasn't succeeded. Storing
    // it also fills in the phone number on show.
    const { phone_enc } = (account.data ??= await getBindAccount())
    try {
      toast(await getVerifyCode({ phone: phone_enc }))
      countdown.start()
    } catch (reason) {
      // A refusal starts the countdown, too; only a request without a response may be repeated at once.
      if (reason instanceof Refused) countdown.start()
      // Thrown again so that useAction still sees the failure.
      throw reason
    }
  })

  const submit = useAction(async () => {
    if (password.value.length !== PASSWORD_LENGTH) return toast(t('payPassword.length'))
    const { status, info } = await resetPayPassword({
      password: encrypt(password.value),
      verify: verify.value,
    })
    toast({ text: info, duration: NOTICE_MS, mask: true })
    // After a refusal the page stays open with both fields as typed, so that the member can
    // correct them.
    if (!status) return
    verify.value = password.value = ''
    // Waits as long as the toast shows. A member who came from a tip returns to where they were,
    // and others land on the wallet in place of this page.
    delay(NOTICE_MS, () => (isFromTip ? returnToOpener() : replace('/packageB/wallet/wallet')))
  })

  keepClean(verify, (typed, before) => upTo(CODE_LENGTH, digitsOf(typed), before))
  watch(
    password,
    (typed) => {
      // One character that isn't a digit empties the whole entry, so "12a" becomes "". With flush
      // 'post' this runs after the typed text has been rendered, which makes the reset a change of
      // its own.
      if (/\D/.test(typed)) password.value = ''
    },
    { flush: 'post' },
  )
  onLoad(() => account.reload())

  // The reactive wrapper unwraps the refs, so the page reads and writes verify and password
  // without .value.
  return reactive({
    showPhone: computed(() => account.data?.phone ?? ''),
    secondsLeft: countdown.left,
    canSend: computed(() => !getVerify.isBusy && !countdown.isCounting.value),
    verify,
    password,
    getVerify,
    submit,
  })
}
