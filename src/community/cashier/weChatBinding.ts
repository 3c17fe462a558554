import { alert, confirm } from '@/kit/feedback'
import { getCurrentPages, onLoad, whileHere } from '@/kit/pages'
import { showFailure } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { ownAddress } from '@/kit/system'
import { t } from '@/kit/text'
import { weChatLogin, weChatOauthBind } from '@/community/api/logins'
import { needsLogin, Refused } from '@/community/core/http'
import { onLaunched } from '@/community/core/launched'
import { leaveForLogin, rememberPage, takeLoginStart } from '@/community/core/login'
import { siteWord } from '@/community/core/siteWords'
import { useSession } from '@/community/store'
import { checkBindMobilePhone, updateTemporaryLoginStatus } from '@/community/ui/login/thirdPartyLogin'

const UNBOUND = '该用户没有绑定微信!'

/** Shows why WeChat can't be used. If an account has yet to be linked, it offers that. */
export async function offerWeChatBinding(reason: unknown): Promise<undefined> {
  if (!(reason instanceof Refused) || needsLogin(reason)) throw reason
  const texts = [reason.message, siteWord(reason.reply.data.msg)]
  if (!texts.includes(siteWord(UNBOUND))) return void (await alert('', { title: reason.message }))
  if (await confirm({ title: t('cashier.notBound'), confirmText: t('cashier.bindNow') }))
    await startWeChatBinding()
}

/** Goes to WeChat's authorisation page, which returns to this address with a `code`. */
export async function startWeChatBinding(): Promise<void> {
  const address = await whileHere(weChatLogin({ url: ownAddress() }))
  leaveForLogin('wechat', address, useSession().userInfo.uid)
}

/** Binds the account whose code came back with the first page: by itself, or behind the last parameter, `totalPrice`. */
export async function finishWeChatBinding(): Promise<void> {
  const session = useSession()
  const { uid } = session.userInfo
  const { options = {} } = getCurrentPages()[0] ?? {}
  const { code = /\?code=([^&]+)/.exec(options.totalPrice ?? '')?.[1] } = options
  if (!code || !uid || !takeLoginStart('wechat', uid)) return
  const { user, token, token_time } = await weChatOauthBind({ uid, code })
  updateTemporaryLoginStatus({ user, token, token_time })
  webStorage.set('thirdLoginType', 'wx')
  // The binding ends like a login, which would otherwise go on to the home page and leave the order unpaid.
  rememberPage()
  await checkBindMobilePhone()
}

/** For every page that takes payments, since WeChat returns to the one that it was left from. */
export function useWeChatBindingReturn(): void {
  onLoad(() => onLaunched.then(finishWeChatBinding).catch(showFailure))
}
