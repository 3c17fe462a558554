import { delay } from '@/kit/delay'
import { toast } from '@/kit/feedback'
import { relaunch, type Route } from '@/community/core/routes'
import { useSession } from '@/community/store'
import { forgetPrivateTexts } from '@/community/ui/inputs/unsentText'

/** Shows the text, then logs out and starts anew on `route`, even if the member has left the page meanwhile. */
export async function endSession(text: string, pauseMs: number, route: Route): Promise<void> {
  toast(text)
  await delay(pauseMs)
  forgetPrivateTexts()
  useSession().logout()
  await relaunch(route)
}
