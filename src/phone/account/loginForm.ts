import { asRecord, asText } from '@/kit/data'

export type LoginFormType = 'phoneLogin' | 'emailLogin' | 'pwdLogin'

export interface LoginForm {
  /** The phone number, or the e-mail address in the e-mail form. */
  userPhone: string
  phoneCode: string
  userName: string
  password: string
}

/** The text key of the first thing that is missing. */
export function loginFault(
  type: LoginFormType,
  { userPhone, phoneCode, userName, password }: LoginForm,
): string | undefined {
  if (type === 'pwdLogin') {
    if (!userName) return 'tip.tip1034'
    return password ? undefined : 'tip.tip1035'
  }
  if (!userPhone) return type === 'phoneLogin' ? 'app.appTip18' : 'app.appTip98'
  if (type === 'phoneLogin' && userPhone.length !== 11) return 'app.appTip18.1'
  return phoneCode ? undefined : 'app.appTip19'
}

/**
 * The text key of what to do after a failed login. The back-end reports wrong credentials and its own errors with the
 * same code, so only its message tells them apart.
 */
export function loginAdvice(type: LoginFormType, reason: unknown): string | undefined {
  const { errMsg, message } = asRecord(reason instanceof Error ? reason.cause : reason)
  if (asText(errMsg).startsWith('request:fail')) return 'account.checkNetwork'
  if (type === 'pwdLogin') return /密码|password/i.test(asText(message)) ? 'account.checkPassword' : undefined
  return /验证码|verification code/i.test(asText(message)) ? 'account.checkCode' : undefined
}
