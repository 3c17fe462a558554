import { asText } from '@/kit/data'
import { webStorage } from '@/kit/storage'
import { systemInfo } from '@/kit/system'
import { dingdingLogin } from '@/community/api/logins'
import { rememberPage } from '@/community/core/login'
import { useInit, useSession } from '@/community/store'
import { requestAuthCode } from '../browsers/dingTalk'

/** Whether a member is signed in. A guest is told why and sent to the login. */
export function judgeLoginRedirect(): boolean {
  return useSession().checkLogin()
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

/** Logs in with the DingTalk account. Tried only once, so that a user who declined isn't asked again. */
export async function ddLogin(): Promise<void> {
  if (webStorage.get('isLogin') === '1') return
  webStorage.set('isLogin', '1')
  rememberPage()
  const code = await requestAuthCode(useInit().config.dd_auth_crop_id)
  useSession().loginAction({ ...(await dingdingLogin({ code })), ddLogin: true })
}
