import { byAddress, getCurrentPages, type Query } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { userWebsiteAutoLogin } from '@/community/api/autoLogin'
import { HOME } from '@/community/core/navigation'
import { replace } from '@/community/core/routes'
import { preloadHome } from '@/community/home'
import { useInit, useSession } from '@/community/store'
import { takeAnswers } from './lastSession'

/**
 * The route in the `redirect` parameter, or the home page. The phone gives it as "/#/route"; a website returns the whole
 * address with which the login began.
 */
export function targetOf({ redirect = '' }: Query): string {
  return redirect.slice(redirect.indexOf('#') + 1) || HOME
}

/** Replaces the login page with the requested one. */
export async function openTarget(query: Query): Promise<void> {
  const target = targetOf(query)
  if (!takeAnswers() && target === HOME) void preloadHome()
  // With nothing below, it starts as after a reload: a picker leads back to the editor that it was opened from.
  const opened: Promise<unknown> =
    getCurrentPages().length > 1 ? byAddress.replace(target) : byAddress.relaunch(target)
  await opened.catch(() => byAddress.switchTab(target)).catch(() => replace(HOME))
}

/**
 * Logs the phone's rider in and opens the requested page. Returns false if the site doesn't accept logins from other
 * platforms, and rejects if the login fails.
 */
export async function autoLogin(query: Query): Promise<boolean> {
  const session = useSession()
  await useInit().updateInitConfig()
  if (!webStorage.get('thirdPartyAccessSwitch')) return false

  if (query.user_token === 'not_login') {
    session.logout()
    await openTarget(query)
  } else {
    const login = await userWebsiteAutoLogin(query)
    session.loginAction({
      ...login,
      nextPage: targetOf(query),
      successCallback: () => void openTarget(query),
    })
  }
  return true
}
