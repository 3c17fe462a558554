import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { webStorage } from '@/kit/storage'
import { isMustBindPhone } from '@/community/api/logins'
import { open } from '@/community/core/routes'
import { type TemporaryLogin, useInit, useSession } from '@/community/store'
import { enter } from './session'

/**
 * Keeps a login through another service, such as WeChat, until it is finished. Its token is stored early because binding
 * a phone number needs it; "thirdLoginType" makes the next launch discard that token.
 */
export function updateTemporaryLoginStatus(login: TemporaryLogin): void {
  const session = useSession()
  session.temporaryLoginStatus = login
  session.storeToken(login)
  if (!webStorage.get('thirdLoginType')) webStorage.set('thirdLoginType', 'other')
}

/** Continues it: with a phone number to bind, an invite code, or at once. */
export async function checkBindMobilePhone(is_new = false): Promise<void> {
  const session = useSession()
  const login = session.temporaryLoginStatus
  if (!login) return
  if (is_new) session.temporaryLoginStatus = { ...login, reg_time: true }
  const { mobile, mobile_password, email } = useInit().config.login_set
  const getType = email.status && !mobile.status && !mobile_password.status ? 'email' : undefined
  const pending = session.temporaryLoginStatus
  try {
    const mustBind = await isMustBindPhone()
    if (session.temporaryLoginStatus !== pending) return
    if (mustBind) await open('/user/login-reg/wechat-bind', { query: { getType } })
    else await continueAfterBinding()
  } catch (reason) {
    toast(failureText(reason))
    dropPendingLogin()
  }
}

export async function continueAfterBinding(): Promise<void> {
  const isNew = useSession().temporaryLoginStatus?.reg_time
  if (isNew && useInit().hasInvitations) await open('/user/login-reg/wechat-input-code')
  else finishPendingLogin()
}

export function finishPendingLogin(): void {
  const login = useSession().temporaryLoginStatus
  if (login) enter({ ...login, is_new: login.reg_time })
}

/** A member who was only binding another account stays logged in. */
export function dropPendingLogin(): void {
  const session = useSession()
  const login = session.temporaryLoginStatus
  if (!login) return
  if (!session.hasLogin || login.user.uid !== session.userInfo.uid) session.logout()
  session.temporaryLoginStatus = undefined
  webStorage.remove('thirdLoginType')
}
