/*
 * Starts a login with another service and passes the result on in the way that service needs.
 * DingTalk and Apple answer with a session, which goes through `continueLogin`, while WeChat and
 * WeCom hand over to their own login steps. An unfinished login is dropped when the page unloads.
 */
import type { Ref } from 'vue'
import { signIn } from '@/kit/devices'
import { loadingHider, showLoading, toast } from '@/kit/feedback'
import { onUnload, whileHere } from '@/kit/pages'
import { type Action, useAction } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { browserKind } from '@/kit/system'
import { t } from '@/kit/text'
import { dingdingLogin, iosLogin, qiye_test } from '@/community/api/logins'
import type { LoginSession } from '@/community/api/records/session'
import { leaveForLogin } from '@/community/core/login'
import { useInit } from '@/community/store'
import { requestAuthCode } from '@/community/ui/browsers/dingTalk'
import {
  checkBindMobilePhone,
  dropPendingLogin,
  updateTemporaryLoginStatus,
} from '@/community/ui/login/thirdPartyLogin'
import { startWeChatLogin } from '@/community/ui/login/weChatLogin'
import { isInWeChat, type Provider } from '../model'
import { requireLoginPage, showLoginFailure } from '../steps'

/** Hands a provider's login to the store, which asks for a phone number if the site needs one. */
export async function continueLogin(
  { user, token, token_time, is_new }: LoginSession,
  mark?: 'wx' | 'ios',
): Promise<void> {
  // Comes before anything is stored, so a login that is stopped here leaves no session or mark
  // behind.
  requireLoginPage()
  updateTemporaryLoginStatus({ user, token, token_time, reg_time: is_new })
  if (mark) webStorage.set('thirdLoginType', mark)
  await checkBindMobilePhone(is_new)
}

function behindMask<T>(step: Promise<T>): Promise<T> {
  showLoading(t('login.underWay'), { mask: true })
  // `loadingHider()` is called at once, and the function it returns runs when the step settles,
  // whether it succeeded or failed.
  return step.finally(loadingHider())
}

/**
 * The `Record` type demands an entry for each provider, so a new one doesn't compile until it has
 * its login.
 */
const LOGINS: Record<Provider, () => Promise<void>> = {
  async weixin() {
    if (isInWeChat(browserKind())) await startWeChatLogin()
    else toast(t('login.openInWeChat'))
  },
  async qy_weixin() {
    leaveForLogin('wecom', await whileHere(behindMask(qiye_test({ code: '' }))))
  },
  async dingding() {
    if (browserKind() !== 'dingtalk') return toast(t('login.openInDingTalk'))
    // Getting the code and exchanging it form one promise, so the mask stays up through both.
    const login = requestAuthCode(useInit().config.dd_auth_crop_id).then((code) => dingdingLogin({ code }))
    await continueLogin(await behindMask(login))
  },
  async apple_id() {
    const user = await signIn.apple()
    // `is_new` stands after the spread and overrides the server's answer, so an Apple login is
    // passed on as that of a known member.
    await continueLogin({ ...(await iosLogin({ info: JSON.stringify(user) })), is_new: false }, 'ios')
  },
}

/** Logs in with an account of another service, once the agreements are ticked. */
export function useProviders(agreeCheck: Ref<boolean>): Action<[Provider]> {
  // Whoever leaves the login page gives up what began there.
  onUnload(dropPendingLogin)
  // The tick is read at each press, not when the page is set up.
  return useAction(
    async (provider: Provider) => (agreeCheck.value ? LOGINS[provider]() : toast(t('login.agreeFirst'))),
    { onFailure: showLoginFailure },
  )
}
