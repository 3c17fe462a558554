import { asRecord, asText } from '@/kit/data'
import { flag, record, type RecordOf, text } from '@/kit/fields'
import { dataOf, http, infoOf, Refused, rowsOf } from '@/community/core/http'

// A member's bound accounts and security settings. Phone numbers, addresses, passwords and codes are sent as `encrypt`
// returns them, or as they came from the back-end.

const bindFields = {
  phone: text,
  email: text,
  wechat: text,
  /** Encrypted by the back-end; sent back unchanged. */
  phone_enc: text,
  email_enc: text,
}
export type AccountBindInfo = RecordOf<typeof bindFields>

export const getBindAccount = () =>
  http.post('/agapi/user/getBindAccount', {}).then(dataOf(record(bindFields)))

const binding = record({
  /** "weixin", "dingding", "apple_id" or "qy_weixin". */
  sign: text,
  is_bind: flag,
  name: text,
})

export const getLoginInfo = () => http.post('/agapi/user/getLoginInfo').then(rowsOf(binding))

/** `type`: "dingding", "ios" or "wechat" for WeCom. */
export const unbindOtherLogin = ({ type }: { type: 'dingding' | 'ios' | 'wechat' }) =>
  http.post('/agapi/user/unbindOtherLogin', { type }).then(infoOf)

export const wechatBindDel = () => http.post('/agapi/user/wechatBindDel').then(infoOf)

/** Binds the DingTalk or WeCom account that the code stands for. */
export const ddBindAccount = ({ code }: { code: string }) =>
  http.post('/agapi/user/ddBindAccount', { code }, { once: true }).then(infoOf)
export const bindWechat = ({ code }: { code: string }) =>
  http.post('/agapi/user/bindWechat', { code }, { once: true }).then(infoOf)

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
  http.post('/agapi/user/changePassword', { phone, type, password }).then(infoOf)

export interface CodeCheck {
  /** The phone number or the address. */
  phone: string
  quick_verify: string
  type: string
}

/** Sends a code to the bound address. */
export const bindingEmailSend = (email: string) =>
  http.post('/agapi/user/bindingEmailSend', { email, send_type: 'email' }).then(infoOf)

/** Sends a code to an address that is about to be bound. */
export const getEmailSend = ({ email }: { email: string }) =>
  http.post('/agapi/user/getEmailSend', { email }).then(infoOf)

/** Rejects a right code, too, if the number has no account. */
export const checkPhoneCode = ({ phone, quick_verify, type }: CodeCheck) =>
  http.post('/agapi/user/quickCheckVerify', { phone, quick_verify, type }).then((reply) => {
    const info = infoOf(reply)
    const { is_exit = true } = asRecord(reply.data.data)
    if (!flag(is_exit)) throw new Refused(reply)
    return info
  })

export const checkEmailCode = ({ phone, quick_verify, type }: CodeCheck) =>
  http.post('/agapi/weixin/CheckVerify', { phone, quick_verify, type }).then(infoOf)

export const checkVerifyBindDel = ({ phone, quick_verify, type }: CodeCheck) =>
  http.post('/agapi/user/checkVerifyBindDel', { phone, quick_verify, type }).then(infoOf)

export const unbindAccount = ({ phone, quick_verify, type }: CodeCheck) =>
  http.post('/agapi/user/unbindAccount', { phone, quick_verify, type }).then(infoOf)

/** Starts closing the account; rejects with the reason if it can't be closed. */
export const applyCancellation = () => http.post('/agapi/user/applyCancellation').then(infoOf)

/** The code that a member's shared links carry. */
export const inviteCode = () => http.get('/agapi/user/inviteCode').then(dataOf(({ code }) => asText(code)))

export const weiXinInvite = ({ type, invite_code }: { type: number; invite_code: string }) =>
  http.post('/agapi/user/weiXinInvite', { type, invite_code }, { once: true }).then(infoOf)
