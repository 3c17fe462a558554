import { asRecord, asText, isRecord } from '@/kit/data'
import { flag, record, text, unlessZero } from '@/kit/fields'
import { encrypt } from '@/community/core/cipherUtils'
import { dataOf, http, infoOf, Refused } from '@/community/core/http'
import { optionalSession, session } from './autoLogin'
import type { CodeCheck, PasswordChange } from './security'

// Every way to log in or register. Phone numbers, addresses and passwords are sent as `encrypt` returns them, which
// differs every time, so the code that was entered names what is done once.

/** `send_type` is "forget" for a password reset. */
export const getVerifyCode = ({ phone, send_type }: { phone: string; send_type?: string }) =>
  http.change('/agapi/user/getVerifyCode', { phone, send_type }, 'harmless').then(infoOf)

export const getEmailSends = ({ email, send_type }: { email: string; send_type?: string }) =>
  http.change('/agapi/user/getEmailSends', { email, send_type }, 'harmless').then(infoOf)

/** Sends a code to the signed-in member's phone. */
export const quickVerify = ({ phone }: { phone: string }) =>
  http.change('/agapi/user/quickVerify', { phone }, 'harmless').then(infoOf)

/** Checks a verification code. An existing account is logged in; an unknown number gets no session. */
export const quickCheckVerify = ({ phone, quick_verify }: Omit<CodeCheck, 'type'>) =>
  http
    .change('/agapi/user/quickCheckVerify', { phone, quick_verify }, 'harmless')
    .then((reply) => (unlessZero(asRecord(reply.data.data).is_exit) ? session(reply) : undefined))

export interface Registration {
  phone: string
  platform: string
  invite_code: string
  /** The code that was checked. */
  verify: string
  type: 'mobile' | 'email'
  password?: string
}

export const quickRegister = ({ phone, platform, invite_code, verify, type, password }: Registration) =>
  http
    .change(
      '/agapi/user/quickRegister',
      { phone, platform, invite_code, verify, type, password },
      { once: { verify } },
    )
    .then(session)

export const passwordLogin = ({ phone, password, type }: PasswordChange) =>
  http.change('/agapi/user/passwordLogin', { phone, password, type }, 'harmless').then(session)

export const forgetPassword = ({
  phone,
  password,
  quick_verify,
  type,
}: PasswordChange & { quick_verify: string }) =>
  http.change('/agapi/user/forgetPassword', { phone, password, quick_verify, type }, 'harmless').then(infoOf)

/**
 * Whether there is an account with that number.
 * @public
 */
export const judgeExistUser = ({ phone }: { phone: string }) =>
  http.post('/agapi/user/judgeExistUser', { phone }).then(dataOf(({ is_exist }) => flag(is_exist)))

// The one-tap login with the number of the SIM card.

/** Passes the carrier's access token to the cloud function. */
export const onekeyLogin = ({ access_token, openid }: { access_token: string; openid: string }) =>
  http.change('/cloud/onekey_login', { access_token, openid }, 'harmless').then(infoOf)

export const getCarrierPhone = ({ token_key }: { token_key: string }) =>
  http.change('/agapi/user/get_phone', { token_key }, 'once').then(dataOf(({ phone }) => asText(phone)))

/** Takes the number as it is: it names what is done once. */
export const loginAccount = ({ phone, platform }: { phone: string; platform: string }) =>
  http
    .change('/agapi/user/login_account', { phone: encrypt(phone), platform }, { once: { phone } })
    .then(session)

// Logins with third-party accounts.

/** The code that a provider gives is good for one login. */
const logInByCode =
  (path: string) =>
  ({ code }: { code: string }) =>
    http.change(path, { code }, 'once').then(session)

export const dingdingLogin = logInByCode('/agapi/user/dingdingLogin')
export const wechat_qy = logInByCode('/agapi/Weixin/wechat_qy')
/** @public */
export const wechat_qy_mini = logInByCode('/agapi/Weixin/wechat_qy_mini')
/** @public */
export const miniProgramWechatLogin = logInByCode('/agapi/Weixin/MiniProgram')

export const weChatOauth = ({
  code,
  platform,
  invite_code,
}: Record<'code' | 'platform' | 'invite_code', string>) =>
  http.change('/agapi/Weixin/weChatOauth', { code, platform, invite_code }, 'once').then(session)

/** The address of WeCom's authorisation page. */
export const qiye_test = ({ code }: { code: string }) =>
  http.post('/agapi/Weixin/qiye_test', { code }).then(infoOf)

/** The address of WeChat's authorisation page. `url` completes the login, then the browser goes to `jumpUrl`. */
export const weChatLogin = ({ url, jumpUrl }: { url: string; jumpUrl?: string }) =>
  http.post('/agapi/Weixin/weChatLogin', { url, jumpUrl }).then(infoOf)

/** Binds the WeChat account that an authorisation code stands for. */
export const weChatOauthBind = ({ uid, code }: { uid: string; code: string }) =>
  http.change('/agapi/Weixin/weChatOauthBind', { uid, code }, 'once').then(session)

/** @public */
export const appWechatLogin = ({ access_token, openid }: { access_token: string; openid: string }) =>
  http.change('/agapi/Weixin/appWechatLogin', { access_token, openid }, 'once').then(session)

/** @public */
export const getOpenId = ({ code }: { code: string }) =>
  http.change('/agapi/Weixin/getOpenId', { code }, 'once').then(dataOf(({ openid }) => asText(openid)))

/** `info` is the user data from the phone's Apple sign-in. */
export const iosLogin = ({ info }: { info: string }) =>
  http.change('/agapi/user/iosLogin', { info }, 'harmless').then(session)

// A third-party login may have to bind a phone number before it is complete.

export const isMustBindPhone = () =>
  http.post('/agapi/user/isMustBindPhone', {}).then(dataOf(({ must_bind }) => flag(must_bind)))

/** @public */
export const isBindMobilePhone = () =>
  http.post('/agapi/user/isBindMobilePhone').then(dataOf(({ is_bind }) => flag(is_bind)))

export const getVerifyCodeBind = ({ phone }: { phone: string }) =>
  http.change('/agapi/user/getVerifyCodeBind', { phone }, 'harmless').then(infoOf)

type PhoneBinding = Pick<CodeCheck, 'phone' | 'quick_verify'>
/** Needs a session already. The answer may bring another one: that of the account which has the number. */
const bindPhone =
  (path: string) =>
  ({ phone, quick_verify }: PhoneBinding) =>
    http.change(path, { phone, quick_verify }, { once: { quick_verify } }).then(optionalSession)

export const checkVerifyBind = bindPhone('/agapi/user/checkVerifyBind')
/** @public */
export const wechatBindPhone = bindPhone('/agapi/user/wechatBindPhone')
/** @public */
export const ddBindPhone = bindPhone('/agapi/user/ddBindPhone')
/** @public */
export const iosBindAccount = bindPhone('/agapi/user/iosBindAccount')

/** Abandons the unfinished registration. */
export const cancelBind = () => http.change('/agapi/user/cancelRegister', undefined, 'once').then(infoOf)

const readInviter = record({ nickname: text, avatar: text, website_name: text })
export type InviterInfo = ReturnType<typeof readInviter>

/** The invitation that a code stands for. Rejects for an unknown one, which may come as a success with a text. */
export const getInviteCodeUser = (invite_code: string) =>
  http.post('/agapi/user/getInviteCodeUser', { invite_code }).then((reply) => {
    if (!isRecord(reply.data.data)) throw new Refused(reply)
    return dataOf(readInviter)(reply)
  })
