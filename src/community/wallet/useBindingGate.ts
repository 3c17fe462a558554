import { toast } from '@/kit/feedback'
import { usePage, usePageTimer } from '@/kit/pages'
import { t } from '@/kit/text'
import { navToLoginUrl } from '@/community/core/login'
import { open } from '@/community/core/routes'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import type { WalletState } from '@/community/ui/payment/wallet'

const NOTICE_MS = 2000
const REDIRECT_DELAY_MS = 1000

type Obstacle = WalletState['obstacle']

export async function removeObstacle(obstacle: Obstacle): Promise<void> {
  if (obstacle === 'no_phone') await open('/packageA/account/rebind', { query: { type: 'phone' } })
  else await open('/packageB/wallet/config_code')
}

/** Returns `isBind`: whether the member may go on. If not, it leads them to log in, bind a phone or set a password. */
export function useBindingGate(obstacle: () => Obstacle): () => boolean {
  const page = usePage()
  const { after } = usePageTimer()
  let stop = (): void => {}

  return function isBind() {
    if (!judgeLoginRedirect()) return false
    const missing = obstacle()
    if (missing === 'need_login') {
      navToLoginUrl()
      return false
    }
    if (!missing) return true
    toast({
      text: t(missing === 'no_phone' ? 'wallet.needsPhone' : 'wallet.needsPassword'),
      duration: NOTICE_MS,
    })
    stop()
    // Whoever has left for another page by then may have removed the obstacle there.
    stop = after(REDIRECT_DELAY_MS, () => page.isVisible && removeObstacle(missing))
    return false
  }
}
