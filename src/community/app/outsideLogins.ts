/*
 * Picks the login that suits the browser around the page, and either sends the visitor to an
 * authorisation page or uses the code with which they come back. The `state` and `code` of the
 * address tell the two visits apart. As leaving the site loses everything in memory, the address
 * to return to is put into web storage first. The configuration must have been loaded before,
 * since it says which logins the site demands.
 */
import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { addressOf, getCurrentPages, type Query } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { browserKind, goToAddress, ownAddress, systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { qiye_test, weChatLogin, wechat_qy } from '@/community/api/logins'
import { getCurrentPageUrlWithArgs } from '@/community/core/navigation'
import { ddLogin } from '@/community/ui/login/session'
import { useInit, useSession } from '@/community/store'
import { getUrlCode } from './address'
import { isDesktopVisit, jumpPcUrl } from './desktopSite'

/** Longer codes come from an authorisation, short ones are invitations. */
const INVITATION_LENGTH = 7

/** Where the site demands it, the app around the page says who its user is. */
export async function logInByBrowser(query: Query): Promise<void> {
  const { dd_login_must, enterprise_wechat_must_login } = useInit().config
  const browser = browserKind()
  if (browser === 'wecom') await logInByWeCom()
  else if (browser === 'dingtalk' && dd_login_must) await ddLogin()
  else await forceWeChatLogin(query)

  // Where the site demands the WeCom login, `logInByWeCom` has already used the code. The last
  // condition keeps it from being sent a second time.
  const { state, code = '' } = getUrlCode()
  if (state && browser !== 'wechat' && !enterprise_wechat_must_login) await companyLogin(code)
}

/**
 * Runs on both visits. Without the state "STATE" it stores the current page and, if the login is
 * demanded, leaves for the authorisation. With it, the visitor is back and the code is used.
 */
async function logInByWeCom(): Promise<void> {
  const isDemanded = useInit().config.enterprise_wechat_must_login
  const { state, code = '' } = getUrlCode()
  if (state === 'STATE') {
    if (isDesktopVisit()) jumpPcUrl(code)
    else if (isDemanded) await companyLogin(code)
    return
  }
  // Without an open page, the route is stored as an empty text and the options as "{}".
  const { route = '', options = {} } = getCurrentPages().at(-1) ?? {}
  if (systemInfo().deviceType === 'pc') webStorage.set('messageUrl', ownAddress())
  webStorage.set('loginRedirectUrl', getCurrentPageUrlWithArgs())
  webStorage.set('redirectPathUrl', route)
  webStorage.set('redirectPathOption', JSON.stringify(options))
  if (isDemanded) await autoCompanyLogin()
}

/** WeCom's authorisation page comes back with a code. */
async function autoCompanyLogin(): Promise<void> {
  goToAddress(await qiye_test({ code: '' }))
}

/**
 * Doesn't reject when the login fails: the reason is shown as a toast and the caller goes on.
 */
async function companyLogin(code: string): Promise<void> {
  const session = useSession()
  webStorage.set('isThirdLogin', true)
  try {
    // `info` is only the text for the toast. The remaining fields are the login that the session
    // takes over.
    const { info, ...login } = await wechat_qy({ code })
    toast(info)
    session.updateTemporaryLoginStatus(login)
    await session.checkBindMobilePhone()
  } catch (reason) {
    toast(t('launch.loginFailed', { reason: failureText(reason) }))
  }
}

async function forceWeChatLogin({ code = '' }: Query): Promise<void> {
  const isDemanded = browserKind() === 'wechat' && useInit().config.must_weixin_login
  // A code of 7 characters is an invitation and still leads to the authorisation. One of 8 or more
  // means that the visitor has just come from there, and asking again would send them round in a
  // loop.
  if (!isDemanded || code.length > INVITATION_LENGTH) return
  webStorage.set('loginRedirectUrl', ownAddress())
  try {
    goToAddress(await weChatLogin({ url: addressOf('user/login-reg/logging') }))
  } catch (reason) {
    toast(failureText(reason))
  }
}
