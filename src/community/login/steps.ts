import { watch } from 'vue'
import { delay } from '@/kit/delay'
import { asText } from '@/kit/data'
import { Cancelled, failureText, isCancelled, isUnanswered } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { getCurrentPages, onLoad, useUntilVisible } from '@/kit/pages'
import { type LoadedRecord, useRecord } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { quickCheckVerify, quickRegister } from '@/community/api/logins'
import type { LoginSession } from '@/community/api/records/session'
import { registerPlatform } from '@/community/core/appConfig'
import { encrypt } from '@/community/core/cipherUtils'
import { onLaunched } from '@/community/core/launched'
import { type InitConfig, useInit } from '@/community/store'
import { showFailure } from '@/community/ui/failure'
import { accountType } from '@/community/ui/login/accounts'
import { enter } from '@/community/ui/login/session'
import pages from './pages'

const SUCCESS_NOTICE_MS = 1500

/** The back-end's refusals that get words of our own. */
const REWORDED: Record<string, string> = {
  未开通手机号短信快捷注册: 'login.notRegistered',
  未开通钉钉注册: 'login.closed.dingding',
  未开通ios一键注册: 'login.closed.apple_id',
}

export function showLoginFailure(reason: unknown): void {
  const key = REWORDED[failureText(reason)]
  if (key) toast(t(key))
  else if (!isCancelled(reason)) showFailure(reason)
}

/** Call it when a login is answered: who has left the login pages by then has given it up. */
export function requireLoginPage(): void {
  if (!Object.hasOwn(pages, getCurrentPages().at(-1)?.route ?? '')) throw new Cancelled()
}

/** Shows the success, then enters the community. */
export async function finishLogin(login: LoginSession, noticeMs = SUCCESS_NOTICE_MS): Promise<void> {
  requireLoginPage()
  toast({ text: login.info, mask: noticeMs > 0 })
  await delay(noticeMs)
  enter(login)
}

/** Accounts that were or may be registered without a login. Whoever gets into one is still a new member. */
const unconfirmed = new Set<string>()

/** The session of the account that the code was sent to, or undefined if it has yet to be registered. */
export async function checkCode(account: string, code: string): Promise<LoginSession | undefined> {
  const session = await quickCheckVerify({ phone: encrypt(account), quick_verify: code })
  return session && { ...session, is_new: unconfirmed.delete(account) }
}

export interface NewAccount {
  account: string
  code: string
  inviteCode?: string
  password?: string
}

export async function register({ account, code, inviteCode = '', password }: NewAccount): Promise<void> {
  try {
    const login = await quickRegister({
      phone: encrypt(account),
      platform: registerPlatform(),
      invite_code: inviteCode,
      verify: code,
      type: accountType(account),
      password: password && encrypt(password),
    })
    await finishLogin({ ...login, is_new: true })
    unconfirmed.delete(account)
  } catch (reason) {
    if (isUnanswered(reason) || isCancelled(reason)) unconfirmed.add(account)
    throw reason
  }
}

/** The code in the link that brought the visitor here. */
export const storedInviteCode = (): string => asText(webStorage.get('invite_code'))

/** The site's configuration, asked for again if the launch couldn't load it: without it, every way in looks closed. */
export function useSiteConfig(onLoaded?: (config: InitConfig) => unknown): LoadedRecord<InitConfig> {
  const init = useInit()
  const untilVisible = useUntilVisible()
  const site = useRecord(async () => {
    await onLaunched
    if (!init.isLoaded) await init.updateInitConfig()
    // A login by WeCom or DingTalk may have led on from this page by now.
    await untilVisible()
    await onLoaded?.(init.config)
    return init.config
  })
  onLoad(() => site.reload())
  // The launch goes on asking for it in the background.
  watch(
    () => init.isLoaded,
    () => site.failure && site.reload(),
  )
  return site
}
