/*
 * Drives the wallet's home page: each time it is shown it reloads the wallet, the token settings
 * and the promoter status, and sends a member who needs to log in to the login page once. Ways
 * onward first make sure that the wallet's obstacle is up to date. Gated routes then pass through
 * the binding gate, while a top-up goes ahead and carries the obstacle along as a flag.
 */
import { computed, reactive, ref } from 'vue'
import { onShow, usePage } from '@/kit/pages'
import type { QueryValues } from '@/kit/pageUrl'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { howToSeller } from '@/community/api/promotion'
import { getTokenSettings } from '@/community/api/wallet'
import { openTopUp } from '@/community/cashier'
import { capitalized } from '@/community/core/format'
import { onLaunched } from '@/community/core/launched'
import { navToLoginUrl } from '@/community/core/login'
import { open, type SubRoute } from '@/community/core/routes'
import { usePageChoice } from '@/community/ui/page/pageChoice'
import { onLateSave } from '@/community/ui/page/lateSaves'
import { spinUntil } from '@/community/ui/page/spinner'
import { isIos, loadWallet, tokenBalance } from '@/community/ui/payment/wallet'
import { showsTokenCard } from './model'
import { useBindingGate } from './useBindingGate'

export function useWalletHome() {
  const page = usePage()
  const wallet = useRecord(loadWallet, { quiet: true })
  const settings = useRecord(getTokenSettings, { quiet: true })
  const promoter = useRecord(howToSeller, { quiet: true })
  const isBind = useBindingGate(() => wallet.data?.obstacle)
  const showsBan = ref(false)
  /** Part of the page's query, which whoever gives up a login comes back with. */
  const hasAskedToLogIn = usePageChoice('asked')

  // Undefined hides the card, until the settings have loaded and whenever they rule it out on this
  // platform. The amount stays undefined until the wallet's summary is there, so the card can
  // appear before its balance.
  const tokenCard = computed(() => {
    if (!settings.data || !showsTokenCard(settings.data, isIos())) return undefined
    const summary = wallet.data?.summary
    const name = capitalized(settings.data.token_name)
    return {
      title: isIos() ? t('wallet.tokensOnIos', { name }) : name,
      amount: summary && tokenBalance(summary),
    }
  })

  /**
   * The first answer may be on its way, and the member may have removed the obstacle on the page above. Resolves with
   * whether they are still here.
   */
  async function checkObstacle(): Promise<boolean> {
    // Only a wallet that has loaded without an obstacle is taken as it is; otherwise each tap asks
    // again, since an obstacle may be gone by now.
    if (!wallet.data || wallet.data.obstacle) await spinUntil(wallet.reload())
    return page.isVisible
  }

  const openGated = useAction(async (route: SubRoute, query?: QueryValues) => {
    if ((await checkObstacle()) && isBind()) await open(route, { query })
  })

  // Doesn't call isBind(): the top-up page receives noPassword or noPhone in its query and runs
  // its own gate when the member buys. Only the flag that matches the obstacle is 1, the other is
  // undefined.
  const topUp = useAction(async () => {
    if (!(await checkObstacle())) return
    const flagIf = (obstacle: string) => (wallet.data?.obstacle === obstacle ? 1 : undefined)
    await openTopUp({ noPassword: flagIf('no_password'), noPhone: flagIf('no_phone') })
  })

  async function openPromotion(): Promise<void> {
    if (promoter.data?.is_disable) showsBan.value = true
    else await open('/packageB/promotion-center/index')
  }

  onShow(async () => {
    void settings.reload()
    void promoter.reload()
    // Both must finish before the login check: it reads the reloaded obstacle, and may navigate
    // only after the launch.
    await Promise.all([wallet.reload(), onLaunched])
    if (!page.isVisible) return
    const needsLogin = wallet.data?.obstacle === 'need_login'
    // Only once, or going back from the login page would lead there again.
    if (needsLogin && !hasAskedToLogIn.value) navToLoginUrl(false, '/user/login-reg/login-reg')
    // Written after the check above has read the old value. It is emptied as soon as no login is
    // needed, so a session that lapses later leads to the login page once more.
    hasAskedToLogIn.value = needsLogin ? '1' : ''
  })

  onLateSave(() => wallet.reload())

  const isPromoter = computed(() => promoter.data?.is_seller ?? false)
  return reactive({ wallet, tokenCard, isPromoter, showsBan, openGated, topUp, openPromotion })
}
