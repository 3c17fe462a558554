import { isUnanswered } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { trackLogin } from '@/kit/login'
import { back, getCurrentPages } from '@/kit/pages'
import { t } from '@/kit/text'
import { getEmailSend } from '@/community/api/security'
import { checkVerifyBind, getVerifyCodeBind } from '@/community/api/logins'
import { encrypt } from '@/community/core/cipherUtils'
import { keepTrying } from '@/community/core/keepTrying'
import { replace } from '@/community/core/routes'
import { memberRef, useAccount, useSession } from '@/community/store'
import { accountProblem } from '@/community/ui/login/accounts'
import { accountTypeOf, type Channel } from '../model'

/** The steps of changing a contact, which all close when it is done. */
const STEPS = /^packageA\/(adminsafe\/(check|bindinfo)|account\/(unbind|rebind|verify))/

export const MAX_EMAIL_LENGTH = 100

/** Where the last code went. It isn't in the next page's query, because addresses get reported. */
export const awaitedContact = memberRef(() => '')

function encrypted(channel: Channel, contact: string): string {
  const problem = accountProblem(contact.trim(), accountTypeOf(channel))
  if (problem) throw new Error(problem)
  return encrypt(contact.trim())
}

/** Resolves with the text to show. */
export async function sendToNewContact(channel: Channel, contact: string): Promise<string> {
  const to = encrypted(channel, contact)
  return channel === 'phone' ? getVerifyCodeBind({ phone: to }) : getEmailSend({ email: to })
}

/** Binds the contact, and returns to the page where the change began. */
export async function bindNewContact(channel: Channel, contact: string, code: string): Promise<void> {
  const session = useSession()
  const pages = getCurrentPages()
  const request = checkVerifyBind({ phone: encrypted(channel, contact), quick_verify: code })
  const login = await request.catch((reason: unknown) => {
    // It may be bound all the same.
    if (isUnanswered(reason)) void renewBoundAccounts()
    throw reason
  })
  // An account without any contact merges into the one that has this contact.
  if (login && login.user.uid !== session.userInfo.uid) session.loginAction({ ...login, noJump: true })
  await renewBoundAccounts()
  toast(t('contact.bound'))
  // Whoever has gone back a step meanwhile has no use for that one, either.
  const top = getCurrentPages().at(-1)
  if (top && pages.includes(top) && STEPS.test(top.route)) await leaveSteps()
}

/** For the page where the change began, which shows them. After a failure it goes on in the background. */
async function renewBoundAccounts(): Promise<void> {
  const { getBindAccount } = useAccount()
  await getBindAccount().catch(() => void keepTrying(getBindAccount, trackLogin()))
}

async function leaveSteps(): Promise<void> {
  const pages = getCurrentPages()
  const start = pages.findLastIndex(({ route }) => !STEPS.test(route))
  if (start < 0) await replace('/packageA/adminsafe/index')
  else await back(pages.length - 1 - start)
}
