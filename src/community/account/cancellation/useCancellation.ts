/*
 * Cancels the member's account, confirmed by a code that goes to the bound phone or email.
 * `useBoundCode` holds the code, contact and channel; `confirmCancellation` checks them, sends the
 * request through `settle` and then ends the session.
 */
import { ref } from 'vue'
import { toast } from '@/kit/feedback'
import { settle, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { getBindAccount } from '@/community/api/account'
import { unbindAccount } from '@/community/api/security'
import { decrypt } from '@/community/core/cipherUtils'
import { needsLogin } from '@/community/core/http'
import { CODE_LENGTH } from '@/community/ui/login/codes'
import { endSession } from '../endSession'
import { useBoundCode } from '../useBoundCode'

const LOGOUT_DELAY_MS = 1000

/** The session ends with the account. */
async function isAccountGone(): Promise<boolean> {
  // An answer means that the account still exists, and a demand to log in that it is gone. Other
  // failures, such as a lost connection, prove neither and are passed on.
  try {
    await getBindAccount()
    return false
  } catch (reason) {
    if (needsLogin(reason)) return true
    throw reason
  }
}

export function useCancellation() {
  // The phone has precedence: email is used only if `phone_enc` decrypts to nothing.
  const state = useBoundCode('cancellation', ({ phone_enc }) => (decrypt(phone_enc) ? 'phone' : 'email'))
  const isRead = ref(false)

  async function sendCode(): Promise<void> {
    if (state.sender.isCounting) toast(t('cancellation.wait', { seconds: state.sender.count }))
    else await state.sender.send()
  }

  const confirmCancellation = useAction(async () => {
    const { code, contact, channel } = state
    // Each failed check shows its own text and returns before anything is sent.
    if (!code) return toast(t('security.enterCode'))
    if (code.length < CODE_LENGTH) return toast(t('cancellation.badCode'))
    if (!isRead.value) return toast(t('cancellation.unread'))
    const info = await settle({
      name: 'cancel-account',
      send: () => unbindAccount({ phone: contact, quick_verify: code, type: channel }),
      isDone: isAccountGone,
    })
    // Without a text from `settle`, the page's own is shown. It stays for a second before the
    // logout.
    await endSession(info ?? t('cancellation.done'), LOGOUT_DELAY_MS, '/pages/user/index')
  })

  return { state, isRead, sendCode, confirmCancellation }
}
