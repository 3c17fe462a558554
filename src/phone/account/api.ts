import { asNumber, asRecord, type DataRecord, isRecord } from '@/kit/data'
import { isCancelled } from '@/kit/failure'
import { number, record } from '@/kit/fields'
import { settle } from '@/kit/state'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { BaseUrl } from '@/phone/core/baseUrl'
import { appLogin, dataOf, rowsOf } from '@/phone/core/http'
import type { Verification } from './contact'
import type { LoginForm, LoginFormType } from './loginForm'

export interface Login {
  /** An account made by a code or by another app's account has no password yet. */
  needsPassword: boolean
}

const readLogin = dataOf(({ user }): Login => ({ needsPassword: asNumber(asRecord(user).pwdState, 1) === 0 }))

export function logIn(type: LoginFormType, form: LoginForm): Promise<Login> {
  const { userPhone, phoneCode: code, userName: username, password } = form
  if (type === 'pwdLogin') return appLogin(BaseUrl.pwdLogin, { username, password }).then(readLogin)
  if (type === 'phoneLogin')
    return appLogin(BaseUrl.phoneRegister, { phone: userPhone, code }).then(readLogin)
  return appLogin(BaseUrl.emailLogin, { email: userPhone, code }).then(readLogin)
}

export type LoginProvider = 'weixin' | 'apple'

/** What the provider's app returns once the rider has agreed there. */
export interface Authorization {
  code: string
  openId?: string
}

/** `unbound` holds what the back-end knows of an account that belongs to no rider yet. */
export function logInWithProvider(
  provider: LoginProvider,
  authorization: Authorization,
): Promise<Login | { unbound: DataRecord }> {
  const url = provider === 'weixin' ? BaseUrl.wxLogin : BaseUrl.appleIdLogin
  return appLogin(url, authorization).then(readLogin, (reason: unknown) => {
    if (isRecord(reason) && reason.data) return { unbound: asRecord(reason.data) }
    throw reason
  })
}

/** Binds a phone number to such an account and logs in; undefined when the back-end accepted it without a login. */
export function registerWithProvider(
  provider: LoginProvider,
  { openId, socialName, code }: DataRecord,
  verification: Verification,
): Promise<Login | undefined> {
  const fields = { openId, phone: verification.address, captchaCode: verification.code }
  const login =
    provider === 'weixin'
      ? appLogin(BaseUrl.wxRegister, { ...fields, socialName })
      : appLogin(BaseUrl.appleRegister, { ...fields, code })
  return login.then(readLogin, (reason: unknown) => {
    if (isCancelled(reason)) throw reason
    return undefined
  })
}

/** What a verification code is for; the first word is its channel. */
export type CodeTemplate =
  | 'SMS_REGANDLOGIN'
  | 'SMS_RESET_PASS'
  | 'SMS_UPDATE_PHONE'
  | 'SMS_USER_SIGN_OUT'
  | 'EMAIL_REGANDLOGIN'
  | 'EMAIL_RESET_PASS'
  | 'EMAIL_UPDATE'
  | 'EMAIL_USER_SIGN_OUT'

/** Sends one code to a phone number or e-mail address; false when the back-end accepted the request but sent none. */
export async function sendCode(template: CodeTemplate, address: string): Promise<boolean> {
  const ticket = await requestQuietly('POST_FORM', BaseUrl.acquireVerifyCode, { type: template })
  if (ticket.code !== 200 || !ticket.data) return false

  const [url, to] = template.startsWith('EMAIL')
    ? [BaseUrl.getEmailCode, { email: address }]
    : [BaseUrl.getSmsCode, { phone: address }]
  const order = { ...to, templateId: template, verifyCode: ticket.data }
  const send = async () => (await requestQuietly('POST', url, order, { once: true })).code === 200
  // A ticket sends one code, however often it is shown.
  return (await settle({ name: `send-code:${address}`, send, isDone: send })) ?? true
}

/** The rider's current profile, to merge into the saved user; empty when the back-end sends none. */
export async function getUserInfo(): Promise<DataRecord> {
  const { code, data } = await requestQuietly('GET', BaseUrl.getUserInfo)
  return code === 200 ? asRecord(data) : {}
}

/** The rider's posts, follows and points in the community. */
export type CommunityCounters = ReturnType<typeof readCounters>
const readCounters = record({
  publishCount: number,
  follows: number,
  fans: number,
  collect: number,
  totalPointScore: number,
})

export const getCurrentUserInfoWithAgr = (): Promise<CommunityCounters> =>
  requestQuietly('GET', BaseUrl.getCurrentUserInfoWithAgr).then(dataOf(readCounters))

export const getCars = (bindUserId: string): Promise<DataRecord[]> =>
  requestQuietly('POST', BaseUrl.getCarList, { pageNum: 1, pageSize: 100, bindUserId }).then(
    rowsOf((car) => car),
  )

export const getRealTimeData = (vins: string[]): Promise<DataRecord[]> =>
  requestQuietly('POST_FORM', BaseUrl.getRealTimeDataByVins, { vins: vins.join() }).then(rowsOf((car) => car))
