import { carrier } from '@/kit/devices'
import { Cancelled } from '@/kit/failure'
import { hideLoading, showLoading, toast } from '@/kit/feedback'
import { getCurrentPages } from '@/kit/pages'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { getCarrierPhone, loginAccount, onekeyLogin } from '@/community/api/logins'
import { finishLogin } from '../steps'

/** Whoever has turned to another way of logging in by now doesn't want this one. */
function requireOneClickPage(): void {
  if (getCurrentPages().at(-1)?.route !== 'user/login-reg/login-reg') throw new Cancelled()
}

/** Logs in with the number of the SIM card, which its carrier confirms. */
export async function logInByCarrier(): Promise<void> {
  if (!carrier.isOffered()) return toast(t('login.noCarrier'))
  showLoading(t('kit.loading'))
  try {
    await carrier.preLogin()
  } catch {
    return toast(t('login.needsMobileData'))
  } finally {
    hideLoading()
  }
  requireOneClickPage()

  const grant = await carrier.login().catch(() => undefined)
  if (!grant) return
  await onekeyLogin(grant)
  const phone = await getCarrierPhone({ token_key: grant.access_token })
  // The login registers an unknown number.
  requireOneClickPage()
  const login = await loginAccount({ phone, platform: systemInfo().os })
  requireOneClickPage()
  await finishLogin(login, 0)
}
