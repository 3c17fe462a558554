import { getCurrentPages, onShow, onUnload } from '@/kit/pages'
import { loginPage } from '@/community/core/appConfig'
import { onLaunched } from '@/community/core/launched'
import { HOME } from '@/community/core/navigation'
import { relaunch } from '@/community/core/routes'
import { useSession } from '@/community/store'
import { dropPendingLogin } from '@/community/ui/login/thirdPartyLogin'

/**
 * For a step of an unfinished login, which ends with its page unless that leads back to the binding. A reload ends it, too,
 * so the visitor has to start again.
 */
export function usePendingLogin(): void {
  const session = useSession()
  const canGoOnBelow = getCurrentPages().at(-2)?.route === 'user/login-reg/wechat-bind'

  onShow(async () => {
    await onLaunched
    if (!session.temporaryLoginStatus) await relaunch(session.hasLogin ? HOME : loginPage)
  })
  if (!canGoOnBelow) onUnload(dropPendingLogin)
}
