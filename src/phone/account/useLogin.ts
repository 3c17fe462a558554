import { computed, reactive, ref } from 'vue'
import { asNumber, asRecord } from '@/kit/data'
import { alert } from '@/kit/feedback'
import { open, relaunch } from '@/kit/pages'
import { t } from '@/kit/text'
import { VEHICLE_TAB } from '@/phone/core/app'
import { type ApiEnvelope, appLogin } from '@/phone/core/http'
import { settings } from '@/phone/core/settings'
import { chooseEnvironment, isDeveloperCode } from './environmentSwitch'
import { type LoginFormType, loginFault, loginRequest } from './loginForm'
import type { Consent } from './useConsent'

const FIRST_PASSWORD = '/pages/baseInfo/firstSetPwd/firstSetPwd?setPwdType=firstSet'
const FORGOTTEN_PASSWORD = '/pages/baseInfo/forgotPassword/forgotPassword'

/** Riders are known by their phone number at home and by their e-mail address abroad. */
const codeForm: LoginFormType = settings.appModel === 'Inland' ? 'phoneLogin' : 'emailLogin'

/** After a login: an account that a code or another account has just made is asked for a password first. */
export async function enterApp({ data }: ApiEnvelope, backDelta = 2): Promise<void> {
  const { pwdState } = asRecord(asRecord(data).user)
  if (asNumber(pwdState, 1) === 0) await open(`${FIRST_PASSWORD}&backDelta=${backDelta}`)
  else await relaunch(VEHICLE_TAB)
}

export function useLogin({ protocolCheck, askConsent }: Consent) {
  const formType = ref(codeForm)
  const loginForm = reactive({ userPhone: '', phoneCode: '', userName: '', password: '' })
  /** What to do after a failed login; the failure itself is shown while it happens. */
  const advice = ref('')
  let isLoggingIn = false
  const isByPassword = computed(() => formType.value === 'pwdLogin')

  function switchForm(): void {
    formType.value = isByPassword.value ? codeForm : 'pwdLogin'
    advice.value = ''
  }

  async function loginTo(): Promise<void> {
    const { userPhone, phoneCode } = loginForm
    if (formType.value === 'phoneLogin' && isDeveloperCode(userPhone, phoneCode)) return chooseEnvironment()

    const fault = loginFault(formType.value, loginForm)
    if (fault) return alert(t(fault))
    if (!protocolCheck.value) return void askConsent()

    // The keyboard can send the form again while the indicator keeps fingers off the button.
    if (isLoggingIn) return
    isLoggingIn = true
    advice.value = ''
    const { url, data } = loginRequest(formType.value, loginForm)
    try {
      const reply = await appLogin(url, data)
      await (isByPassword.value ? relaunch(VEHICLE_TAB) : enterApp(reply))
    } catch (reason) {
      advice.value = t(adviceFor(reason))
    } finally {
      isLoggingIn = false
    }
  }

  function adviceFor(reason: unknown): string {
    // Only what never reached the back-end, or got no proper answer from it, has words of the platform.
    const { errMsg } = asRecord(reason instanceof Error ? reason.cause : reason)
    if (errMsg) return 'account.checkNetwork'
    return isByPassword.value ? 'account.checkPassword' : 'account.checkCode'
  }

  async function forgotPassword(): Promise<void> {
    await open(FORGOTTEN_PASSWORD)
    formType.value = codeForm
  }

  return { formType, loginForm, isByPassword, advice, switchForm, loginTo, forgotPassword }
}
