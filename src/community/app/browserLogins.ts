/*
 * Logs visitors in through the app whose browser shows the page. Such a login spans two visits:
 * the first notes the current page and leaves for an authorisation page, and the second comes back
 * with a `code` and a `state` in the URL. What the second visit needs has to be in `webStorage`,
 * as the redirect ends all that is in memory. `companyLogin` then exchanges the code for a login.
 */
import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { getCurrentPages, type Query } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { browserKind, systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { qiye_test, wechat_qy } from '@/community/api/logins'
import { leaveForLogin, rememberPage, takeLoginStart } from '@/community/core/login'
import { ddLogin } from '@/community/ui/login/dingTalkLogin'
import { checkBindMobilePhone, updateTemporaryLoginStatus } from '@/community/ui/login/thirdPartyLogin'
import { startWeChatLogin } from '@/community/ui/login/weChatLogin'
import { useInit } from '@/community/store'
import { publicAddress } from '@/community/core/publicAddress'
import { getUrlCode, INVITATION_CODE_LENGTH } from './address'
import { isDesktopVisit, jumpPcUrl } from './desktopSite'

/** Logs in through WeCom, DingTalk or WeChat when the page runs in their browser and the site requires it. */
export async function logInByBrowser(query: Query): Promise<void> {
  const { dd_login_must, enterprise_wechat_must_login } = useInit().config
  const browser = browserKind()
  if (browser === 'wecom') await logInByWeCom()
  else if (browser === 'dingtalk' && dd_login_must) await ddLogin()
  else await forceWeChatLogin(query)

  const { state, code = '' } = getUrlCode()
  // The lists of orders have a `state` of their own.
  if (!state || code.length <= INVITATION_CODE_LENGTH) return
  // A required WeCom login has already been dealt with in `logInByWeCom`; taking it here as well
  // would use the code twice.
  const isFromWeCom = browser === 'wecom' ? !enterprise_wechat_must_login : takeLoginStart('wecom')
  if (isFromWeCom) await companyLogin(code)
}

async function logInByWeCom(): Promise<void> {
  const isRequired = useInit().config.enterprise_wechat_must_login
  const { state, code = '' } = getUrlCode()
  if (state === 'STATE') {
    // If the jump succeeds, the code travels on to the desktop site as `authCode`, so the required
    // login isn't run here.
    const isLeaving = isDesktopVisit() && jumpPcUrl(code)
    if (isRequired && !isLeaving) await companyLogin(code)
    return
  }
  const { route = '', options = {} } = getCurrentPages().at(-1) ?? {}
  if (systemInfo().deviceType === 'pc') webStorage.set('messageUrl', publicAddress())
  rememberPage()
  webStorage.set('redirectPathUrl', route)
  webStorage.set('redirectPathOption', JSON.stringify(options))
  if (isRequired) await autoCompanyLogin()
}

/** Goes to WeCom's authorisation page, which redirects back with a code. */
async function autoCompanyLogin(): Promise<void> {
  leaveForLogin('wecom', await qiye_test({ code: '' }))
}

async function companyLogin(code: string): Promise<void> {
  webStorage.set('isThirdLogin', true)
  try {
    const { info, ...login } = await wechat_qy({ code })
    toast(info)
    updateTemporaryLoginStatus(login)
    // Awaited inside the `try`, so a failure here ends in the same toast as a refused login and
    // doesn't reach the caller.
    await checkBindMobilePhone(login.is_new)
  } catch (reason) {
    toast(t('launch.loginFailed', { reason: failureText(reason) }))
  }
}

async function forceWeChatLogin({ code = '' }: Query): Promise<void> {
  const isRequired = browserKind() === 'wechat' && useInit().config.must_weixin_login
  // A long code means that the visitor has just come back from an authorisation; starting again
  // would send them round in a circle. An invitation code of 7 characters doesn't stop the login.
  if (!isRequired || code.length > INVITATION_CODE_LENGTH) return
  rememberPage()
  try {
    await startWeChatLogin({ isRequired })
  } catch (reason) {
    toast(failureText(reason))
  }
}
