import { delay } from '@/kit/delay'
import { alert } from '@/kit/feedback'
import { UserUtil } from '@/phone/core/http'

const DIALOG_CLOSE_MS = 500

/** Tells the rider about a change that ends the session, and logs out once they have read it. */
export async function announceAndLogOut(text: string): Promise<void> {
  await alert(text)
  await delay(DIALOG_CLOSE_MS)
  // The back-end may have ended the session while the dialog was open.
  if (UserUtil.isLogin()) UserUtil.logout()
}
