import { onShow, onUnload } from '@/kit/pages'
import { loginPage } from '@/community/core/appConfig'
import { onLaunched } from '@/community/core/launched'
import { HOME } from '@/community/core/navigation'
import { relaunch } from '@/community/core/routes'
import { useSession } from '@/community/store'
import { dropPendingLogin } from '@/community/ui/login/thirdPartyLogin'

/** For a step of an unfinished login. A reload ends that login, so the visitor has to start again. */
export function usePendingLogin({ endsWithPage }: { endsWithPage: boolean }): void {
  const session = useSession()

  onShow(async () => {
    await onLaunched
    if (!session.temporaryLoginStatus) await relaunch(session.hasLogin ? HOME : loginPage)
  })
  if (endsWithPage) onUnload(dropPendingLogin)
}
