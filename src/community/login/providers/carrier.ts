import { carrier } from '@/kit/devices'
import { hideLoading, showLoading, toast } from '@/kit/feedback'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { getCarrierPhone, loginAccount, onekeyLogin } from '@/community/api/logins'
import { finishLogin, requireLoginPage } from '../steps'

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
  requireLoginPage()

  const grant = await carrier.login().catch(() => undefined)
  if (!grant) return
  await onekeyLogin(grant)
  const phone = await getCarrierPhone({ token_key: grant.access_token })
  // The login registers an unknown number.
  requireLoginPage()
  await finishLogin(await loginAccount({ phone, platform: systemInfo().os }), 0)
}
