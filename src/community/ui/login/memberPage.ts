import { onLoad } from '@/kit/pages'
import { onLaunched } from '@/community/core/launched'
import { markMemberPage } from '@/community/core/login'
import { judgeLoginRedirect } from './session'

/** `onLoad` for a page that needs a member: it waits for the launch, and sends a guest to the login instead. */
export function onMemberLoad(run?: () => unknown): void {
  markMemberPage()
  onLoad(async () => {
    await onLaunched
    if (judgeLoginRedirect()) await run?.()
  })
}
