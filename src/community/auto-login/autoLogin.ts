import { type Query, replace, switchTab } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { userWebsiteAutoLogin } from '@/community/api/logins'
import { HOME } from '@/community/core/navigation'
import { useInit, useSession } from '@/community/store'

/** Where a signed address leads: "/#/route", or the home page. */
export function targetOf({ redirect = '' }: Query): string {
  return redirect.replace(/^\/#/, '') || HOME
}

/** The login's page gives way to the one that was asked for. */
async function openTarget(query: Query): Promise<void> {
  const target = targetOf(query)
  await replace(target)
    .catch(() => switchTab(target))
    .catch(() => replace(HOME))
}

/**
 * Makes the phone's rider a signed-in member and opens the page that the phone asked for. Answers false where no
 * other platform may log its users in, and rejects when the login fails.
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
    session.loginAction({ ...login, successCallback: () => void openTarget(query) })
  }
  return true
}
