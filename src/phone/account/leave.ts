import { delay } from '@/kit/delay'
import { alert } from '@/kit/feedback'
import { untilFarewell, UserUtil } from '@/phone/core/http'

const DIALOG_CLOSE_MS = 500

/** Tells the rider about a change that ends the session, and logs out once they have read it. */
export function announceAndLogOut(text: string, { isByChoice = false } = {}): Promise<void> {
  return untilFarewell(async () => {
    await alert(text)
    await delay(DIALOG_CLOSE_MS)
    // They may have logged out in another tab.
    if (UserUtil.isLogin()) UserUtil.logout({ isByChoice })
  })
}
