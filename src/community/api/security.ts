import { asRecord } from '@/kit/data'
import { flag, record, text, unlessZero } from '@/kit/fields'
import { dataOf, http, infoOf, Refused, rowsOf } from '@/community/core/http'

// A member's other logins, password and contacts. Phone numbers, addresses, passwords and codes are sent as `encrypt`
// returns them, or as they came from the back-end.

const binding = record({
  /** "weixin", "dingding", "apple_id" or "qy_weixin". */
  sign: text,
  is_bind: flag,
  name: text,
})

export const getLoginInfo = () => http.post('/agapi/user/getLoginInfo').then(rowsOf(binding))

/** `type`: "dingding", "ios" or "wechat" for WeCom. */
export const unbindOtherLogin = ({ type }: { type: 'dingding' | 'ios' | 'wechat' }) =>
  http.change('/agapi/user/unbindOtherLogin', { type }, 'harmless').then(infoOf)

export const wechatBindDel = () =>
  http.change('/agapi/user/wechatBindDel', undefined, 'harmless').then(infoOf)

/** Binds the DingTalk or WeCom account that the code stands for. */
export const ddBindAccount = ({ code }: { code: string }) =>
  http.change('/agapi/user/ddBindAccount', { code }, 'once').then(infoOf)
export const bindWechat = ({ code }: { code: string }) =>
  http.change('/agapi/user/bindWechat', { code }, 'once').then(infoOf)

/** The address of WeCom's authorisation page, which comes back to the route. */
export const getBindWechatUrl = ({ back_url }: { back_url: string }) =>
  http.post('/agapi/user/getBindWechatUrl', { back_url }).then(infoOf)

/** Whether the account has a password. */
export const passcheck = () =>
  http.post('/agapi/user/passcheck').then(dataOf(({ is_password }) => flag(is_password)))

export interface PasswordChange {
  phone: string
  password: string
  type: 'mobile' | 'email'
}

export const changePassword = ({ phone, type, password }: PasswordChange) =>
  http.change('/agapi/user/changePassword', { phone, type, password }, 'harmless').then(infoOf)

export interface CodeCheck {
  /** The phone number or the address. */
  phone: string
  quick_verify: string
  type: string
}

/** Sends a code to the bound address. */
export const bindingEmailSend = (email: string) =>
  http.change('/agapi/user/bindingEmailSend', { email, send_type: 'email' }, 'harmless').then(infoOf)

/** Sends a code to an address that is about to be bound. */
export const getEmailSend = ({ email }: { email: string }) =>
  http.change('/agapi/user/getEmailSend', { email }, 'harmless').then(infoOf)

/** Rejects a right code, too, if the number has no account. */
export const checkPhoneCode = ({ phone, quick_verify, type }: CodeCheck) =>
  http.change('/agapi/user/quickCheckVerify', { phone, quick_verify, type }, 'harmless').then((reply) => {
    const info = infoOf(reply)
    if (!unlessZero(asRecord(reply.data.data).is_exit)) throw new Refused(reply)
    return info
  })

export const checkEmailCode = ({ phone, quick_verify, type }: CodeCheck) =>
  http.change('/agapi/weixin/CheckVerify', { phone, quick_verify, type }, 'harmless').then(infoOf)

export const checkVerifyBindDel = ({ phone, quick_verify, type }: CodeCheck) =>
  http.change('/agapi/user/checkVerifyBindDel', { phone, quick_verify, type }, 'harmless').then(infoOf)

export const unbindAccount = ({ phone, quick_verify, type }: CodeCheck) =>
  http
    .change('/agapi/user/unbindAccount', { phone, quick_verify, type }, { once: { quick_verify } })
    .then(infoOf)

/** Starts closing the account; rejects with the reason if it can't be closed. */
export const applyCancellation = () =>
  http.change('/agapi/user/applyCancellation', undefined, 'harmless').then(infoOf)
