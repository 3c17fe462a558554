import { computed, reactive, ref } from 'vue'
import { alert } from '@/kit/feedback'
import { showFailure, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { open, relaunch, VEHICLE_TAB } from '@/phone/core/routes'
import { settings } from '@/phone/core/settings'
import { logIn, type Login } from './api'
import { chooseEnvironment, isDeveloperCode } from './environmentSwitch'
import { loginAdvice, loginFault, type LoginFormType } from './loginForm'
import type { Consent } from './useConsent'

const FIRST_PASSWORD = '/pages/baseInfo/firstSetPwd/firstSetPwd'
const FORGOTTEN_PASSWORD = '/pages/baseInfo/forgotPassword/forgotPassword'

/** The domestic app logs in by phone number, the overseas app by e-mail address. */
const codeForm: LoginFormType = settings.appModel === 'Inland' ? 'phoneLogin' : 'emailLogin'

/** Whether the code form takes this account, too. */
const isForCodes = (account: string) =>
  codeForm === 'emailLogin' ? account.includes('@') : /^\d+$/.test(account)

/** Leaves the login page: for the vehicle, or first for the page that sets a password. */
export async function enterApp({ needsPassword }: Login, backDelta = 2): Promise<void> {
  if (needsPassword) await open(FIRST_PASSWORD, { query: { setPwdType: 'firstSet', backDelta } })
  else await relaunch(VEHICLE_TAB)
}

export function useLogin({ protocolCheck, askConsent }: Consent) {
  const formType = ref(codeForm)
  const loginForm = reactive({ userPhone: '', phoneCode: '', userName: '', password: '' })
  /** What to do after a failed login; the failure itself is shown as a toast. */
  const advice = ref('')
  const isByPassword = computed(() => formType.value === 'pwdLogin')
  const submit = useAction(logInAndEnter, { onFailure: explain })

  function switchForm(): void {
    const { userPhone, userName } = loginForm
    if (!isByPassword.value) {
      if (userPhone && (!userName || isForCodes(userName))) loginForm.userName = userPhone
      formType.value = 'pwdLogin'
    } else {
      if (isForCodes(userName)) loginForm.userPhone = userName
      formType.value = codeForm
    }
    advice.value = ''
  }

  async function loginTo(): Promise<void> {
    const { userPhone, phoneCode } = loginForm
    if (formType.value === 'phoneLogin' && isDeveloperCode(userPhone, phoneCode)) return chooseEnvironment()

    const fault = loginFault(formType.value, loginForm)
    if (fault) return alert(t(fault))
    if (!protocolCheck.value) return void askConsent()
    await submit()
  }

  async function logInAndEnter(): Promise<void> {
    advice.value = ''
    const login = await logIn(formType.value, loginForm)
    await enterApp(isByPassword.value ? { needsPassword: false } : login)
  }

  function explain(reason: unknown): void {
    showFailure(reason)
    const key = loginAdvice(formType.value, reason)
    advice.value = key ? t(key) : ''
  }

  async function forgotPassword(): Promise<void> {
    const { userPhone, userName } = loginForm
    const account = isByPassword.value ? userName : userPhone
    await open(FORGOTTEN_PASSWORD, { messages: { setAccount: isForCodes(account) ? account : '' } })
    if (isByPassword.value) switchForm()
  }

  return { formType, loginForm, isByPassword, advice, submit, switchForm, loginTo, forgotPassword }
}
