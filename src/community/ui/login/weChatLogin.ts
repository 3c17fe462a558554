import { addressOf } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { weChatLogin } from '@/community/api/logins'
import { leaveForLogin } from '@/community/core/login'

/** Goes to WeChat's authorisation page, which returns with a code. */
export async function startWeChatLogin(): Promise<void> {
  const address = await weChatLogin({ url: addressOf('user/login-reg/logging') })
  webStorage.set('isThirdLogin', true)
  leaveForLogin('wechat', address)
}
