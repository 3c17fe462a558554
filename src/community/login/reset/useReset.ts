/*
 * Checks the form, sends the new password with the code, and then offers to log in with it. A
 * reset whose response is lost is checked by a login with the new password, so an attempt that did
 * go through isn't reported as a failure. The form's account type follows the site's
 * configuration.
 */
import { reactive } from 'vue'
import { confirm, toast } from '@/kit/feedback'
import { settle, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { forgetPassword, passwordLogin } from '@/community/api/logins'
import { loginPage } from '@/community/core/appConfig'
import { encrypt } from '@/community/core/cipherUtils'
import { open } from '@/community/core/routes'
import { accountProblem, type AccountType } from '@/community/ui/login/accounts'
import { requestCode, useCodeSender } from '@/community/ui/login/codes'
import { useDelay } from '@/community/ui/page/delay'
import { useSiteConfig } from '../steps'

const DIALOG_DELAY_MS = 500

/** Replacing a forgotten password, with a code that is sent to the account's phone or address. */
export function useReset() {
  const form = reactive<{ type: AccountType; account: string; password: string; code: string }>({
    type: 'mobile',
    account: '',
    password: '',
    code: '',
  })
  // Runs after each load of the configuration, so a reload sets the type again.
  const site = useSiteConfig(
    ({ login_set }) => (form.type = login_set.mobile_password.status ? 'mobile' : 'email'),
  )
  const sender = useCodeSender(() => requestCode(form.account, 'forget'))
  const delay = useDelay()

  // Takes the type that was submitted, because the form can still change before the dialog opens.
  async function offerLogin(type: AccountType): Promise<void> {
    const question = {
      content: t('login.reset.done'),
      cancelText: t('kit.ok'),
      confirmText: t('login.reset.logIn'),
    }
    if (!(await confirm(question))) return
    if (type === 'email') await open('/user/login-reg/adminlogin')
    else await open(loginPage, { query: { type: 'account' } })
  }

  const submit = useAction(async () => {
    const { type, account, password, code } = form
    // The account's format is checked only once the three fields are filled; until then the
    // message is that the form is incomplete.
    const problem = account && password && code ? accountProblem(account, type) : t('login.reset.incomplete')
    if (problem) return toast(problem)
    // Built from the values read at the start, so the reset and the login that checks it use the
    // same account and password even if the form is edited meanwhile.
    const login = () => ({ phone: encrypt(account), password: encrypt(password), type })
    const info = await settle({
      name: `reset-password:${account}`,
      send: () => forgetPassword({ ...login(), quick_verify: code }),
      isDone: () => passwordLogin(login()).then(() => true),
    })
    // There may be no text to show, but the login is offered either way.
    if (info) toast(info)
    delay(DIALOG_DELAY_MS, () => offerLogin(type))
  })

  return { form, site, sender, submit }
}
