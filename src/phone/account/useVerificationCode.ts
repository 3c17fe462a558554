import { computed } from 'vue'
import { useCountdown } from '@/kit/countdown'
import { alert } from '@/kit/feedback'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { type CodeTemplate, sendCode } from './api'

const RESEND_WAIT_SECONDS = 90

interface CodeOrder {
  template: CodeTemplate
  address: string
  /** The address comes from a field, so the rider can be asked for it. By default only a password reset has none. */
  isTyped?: boolean
}

/**
 * Sends a verification code and counts down to the next one. The template and address are read at each press:
 *
 *     const code = useVerificationCode(() => ({ template: 'SMS_UPDATE_PHONE', address: form.userPhone }))
 */
export function useVerificationCode(order: () => CodeOrder) {
  // One second more, so that the last one reads "0s".
  const { left, isCounting, start } = useCountdown(RESEND_WAIT_SECONDS + 1)

  const send = useAction(async (template: CodeTemplate, address: string) => {
    if (await sendCode(template, address)) start()
  })

  const codeLoading = computed(() => send.isBusy)
  const codeBtnText = computed(() =>
    isCounting.value ? `${left.value - 1}s` : t('app.sendVerificationCode'),
  )
  const codeBtnDisabled = computed(() => codeLoading.value || isCounting.value)

  async function setPhoneCode(): Promise<void> {
    if (codeBtnDisabled.value) return
    const { template, address, isTyped = template !== 'SMS_RESET_PASS' } = order()
    if (!address && isTyped) {
      return alert(t(template.startsWith('EMAIL') ? 'app.appTip98' : 'app.appTip18'))
    }
    await send(template, address)
  }

  return { codeLoading, codeBtnText, codeBtnDisabled, setPhoneCode }
}
