import { computed, ref } from 'vue'
import { useCountdown } from '@/kit/countdown'
import { failureText } from '@/kit/failure'
import { alert, toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { type CodeTemplate, sendCode } from './api'

/** Until the next code can be asked for. */
const SECONDS = 90

/**
 * Has a code sent and counts down to the next one. What it is for and where it goes is asked at each press:
 *
 *     const code = useVerificationCode(() => ({ template: 'SMS_UPDATE_PHONE', address: form.userPhone }))
 */
export function useVerificationCode(order: () => { template: CodeTemplate; address: string }) {
  const codeLoading = ref(false)
  // Its last second reads "0s".
  const { left, isCounting, start } = useCountdown(SECONDS + 1)

  const codeBtnText = computed(() =>
    isCounting.value ? `${left.value - 1}s` : t('app.sendVerificationCode'),
  )
  const codeBtnDisabled = computed(() => codeLoading.value || isCounting.value)

  async function setPhoneCode(): Promise<void> {
    if (codeBtnDisabled.value) return
    const { template, address } = order()
    // A new password is confirmed on the account's own number, which nobody can type in there.
    if (!address && template !== 'SMS_RESET_PASS') {
      return alert(t(template.startsWith('EMAIL') ? 'app.appTip98' : 'app.appTip18'))
    }

    codeLoading.value = true
    try {
      if (await sendCode(template, address)) start()
    } catch (reason) {
      toast({ text: failureText(reason), duration: 2000 })
    } finally {
      codeLoading.value = false
    }
  }

  return { codeLoading, codeBtnText, codeBtnDisabled, setPhoneCode }
}
