import { asText } from '@/kit/data'
import { toast } from '@/kit/feedback'
import { webStorage } from '@/kit/storage'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { readTokenTime } from '@/community/api/records/session'
import { navToLoginUrl } from '@/community/core/login'
import { type LoginPayload, useSession } from '@/community/store'

/** A session with less time left counts as expired. */
const EXPIRY_MARGIN_SECONDS = 15
const LOGIN_REDIRECT_DELAY_MS = 600

/** Whether a member is signed in. A guest is told why and sent to the login. */
export function judgeLoginRedirect(): boolean {
  const tokenTime = readTokenTime(webStorage.get('token_time'))
  const isExpired = tokenTime !== '' && Math.floor(Date.now() / 1000) + EXPIRY_MARGIN_SECONDS > tokenTime
  if (webStorage.get('token') && webStorage.get('userInfo') && !isExpired) return true
  if (isExpired) useSession().logout()
  toast(t(isExpired ? 'session.expired' : 'session.missing'))
  setTimeout(() => navToLoginUrl(true), LOGIN_REDIRECT_DELAY_MS)
  return false
}

/** Ends a login on one of our pages. A new member completes the profile first. */
export function enter(login: LoginPayload): void {
  const nextPage = login.is_new ? '/user/login-reg/perfect-userinfo?reg=1' : undefined
  useSession().loginAction({ ...login, nextPage })
}

/**
 * The id of this device for the back-end.
 * @public
 */
export function getAppToken(): string {
  const { deviceId, model } = systemInfo()
  if (!webStorage.get('AppToken')) webStorage.set('AppToken', `${deviceId},${model}`)
  return asText(webStorage.get('AppToken'))
}
