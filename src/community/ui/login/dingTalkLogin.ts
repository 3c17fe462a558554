import { webStorage } from '@/kit/storage'
import { dingdingLogin } from '@/community/api/logins'
import { rememberPage } from '@/community/core/login'
import { useInit, useSession } from '@/community/store'
import { requestAuthCode } from '../browsers/dingTalk'

/** Logs in with the DingTalk account. Tried only once, so that a user who declined isn't asked again. */
export async function ddLogin(): Promise<void> {
  if (webStorage.get('isLogin') === '1') return
  webStorage.set('isLogin', '1')
  rememberPage()
  const code = await requestAuthCode(useInit().config.dd_auth_crop_id)
  useSession().loginAction({ ...(await dingdingLogin({ code })), ddLogin: true })
}
