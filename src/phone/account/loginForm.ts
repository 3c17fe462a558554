import { BaseUrl } from '@/phone/core/baseUrl'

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

export function loginRequest(type: LoginFormType, form: LoginForm): { url: string; data: object } {
  const { userPhone, phoneCode: code, userName: username, password } = form
  if (type === 'pwdLogin') return { url: BaseUrl.pwdLogin, data: { username, password } }
  if (type === 'phoneLogin') return { url: BaseUrl.phoneRegister, data: { phone: userPhone, code } }
  return { url: BaseUrl.emailLogin, data: { email: userPhone, code } }
}
