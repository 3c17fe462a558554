import { addressOf, whileHere } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { weChatLogin } from '@/community/api/logins'
import { leaveForLogin } from '@/community/core/login'

/** Goes to WeChat's authorisation page, which returns with a code. Unless the site requires it, a visitor may still go back. */
export async function startWeChatLogin({ isRequired = false } = {}): Promise<void> {
  const request = weChatLogin({ url: addressOf('user/login-reg/logging') })
  const address = await (isRequired ? request : whileHere(request))
  webStorage.set('isThirdLogin', true)
  leaveForLogin('wechat', address)
}
