import { addressOf } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { goToAddress } from '@/kit/system'
import { weChatLogin } from '@/community/api/logins'
import { expectReturn } from '@/community/core/expectReturn'

/** Without it, a foreign link with a code could log the visitor into the account of whoever made the link. */
const MARK = 'weChatLoginStarted'

/** Goes to WeChat's authorisation page, which returns with a code. */
export async function startWeChatLogin(): Promise<void> {
  const address = await weChatLogin({ url: addressOf('user/login-reg/logging') })
  webStorage.set('isThirdLogin', true)
  webStorage.set(MARK, true)
  expectReturn()
  goToAddress(address)
}

/** Whether a WeChat login began in this browser. Counts once. */
export function takeWeChatLoginMark(): boolean {
  const isMarked = Boolean(webStorage.get(MARK))
  webStorage.remove(MARK)
  return isMarked
}
