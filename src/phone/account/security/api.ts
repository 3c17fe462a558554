import { failureText, isUnanswered } from '@/kit/failure'
import { text } from '@/kit/fields'
import { settle } from '@/kit/state'
import { t } from '@/kit/text'
import { BaseUrl } from '@/phone/core/baseUrl'
import { globalData } from '@/phone/core/globalData'
import { request, type RequestOptions, rowsOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { type Authorization, getUserInfo, type LoginProvider } from '../api'
import type { Contact, Verification } from '../contact'

export const CANCEL_TEMPLATES = { phone: 'SMS_USER_SIGN_OUT', email: 'EMAIL_USER_SIGN_OUT' } as const

const NOTICE_CATALOGUE = 'HELP_USER'
const SESSION_CHECK_LIMIT_MS = 5000

const post = (url: string, data: object, options?: Pick<RequestOptions, 'endsSession'>) =>
  request({ url, method: 'POST', data, loadingText: `${t('app.pleaseWait')}...`, ...options })

/** The kinds of account that the rider has bound, such as "wechat:mobile". */
export const getSocialTypes = (): Promise<string[]> =>
  requestQuietly('POST', BaseUrl.userldSocial, { pageNum: 1, pageSize: 1000 }).then(
    rowsOf(({ socialType }) => text(socialType)),
  )

/** This and `unbindAccount` resolve with the back-end's confirmation. */
export async function bindAccount(provider: LoginProvider, data: Authorization): Promise<string> {
  const url = provider === 'weixin' ? BaseUrl.userbindWx : BaseUrl.userBindApple
  return (await request({ url, method: 'POST_FORM', data, loadingText: t('app.binding') })).message
}

export async function unbindAccount(provider: LoginProvider): Promise<string> {
  const url = provider === 'weixin' ? BaseUrl.userUnbindWx : BaseUrl.userUnbindApple
  return (await request({ url, method: 'POST_FORM', loadingText: t('app.unbinding') })).message
}

/** False when the back-end accepted the request but changed nothing. */
export async function changeContact(contact: Contact, { address, code }: Verification): Promise<boolean> {
  const field = contact === 'phone' ? 'telephone' : 'email'
  const reply = await settle({
    name: `change-contact:${address}`,
    send: () =>
      contact === 'phone'
        ? post(BaseUrl.updateBindPhone, { newPhone: address, newPhoneCode: code })
        : post(BaseUrl.updateBindEmail, { newEmail: address, newEmailCode: code }),
    isDone: async () => (await getUserInfo())[field] === address,
  })
  return !reply || reply.code === 200
}

/** HTML, or "" when there is no notice. Until the catalogues have loaded, it is requested by its number. */
export async function getCancellationNotice(): Promise<string> {
  const catalogUuid = globalData.informationList?.find(
    ({ catalogNo }) => catalogNo === NOTICE_CATALOGUE,
  )?.uuid
  const catalogue = catalogUuid ? { catalogUuid } : { catalogNos: [NOTICE_CATALOGUE] }
  const [notice = ''] = await requestQuietly('POST', BaseUrl.getDocumentsList, {
    ...catalogue,
    pageNum: 1,
    pageSize: 10,
  }).then(rowsOf(({ htmlContent }) => text(htmlContent)))
  return notice
}

export async function checkCancellationCode(
  contact: Contact,
  { address, code }: Verification,
): Promise<boolean> {
  const url = contact === 'phone' ? BaseUrl.checkSmsCode : BaseUrl.checkEmailCode
  // The code may be checked without a login, and a session that has lapsed would later look like that of a closed account.
  // It ends here. Any other failure says nothing about it.
  const session = { url: BaseUrl.getUserInfo, showLoading: false, timeout: SESSION_CHECK_LIMIT_MS }
  const sessionCheck = request(session).catch(() => {})
  const reply = await post(url, {
    [contact]: address,
    templateId: CANCEL_TEMPLATES[contact],
    captchaCode: code,
  })
  await sessionCheck
  return reply.code === 200 && reply.data === true
}

/** Resolves with whether the account is closed. The failure is an unanswered one only if that is unknown. */
export async function disableUserBySelf(): Promise<boolean> {
  try {
    const { code } = await post(BaseUrl.disableUserBySelf, {}, { endsSession: true })
    // The session has just passed the code check. If it is over now, an earlier try has closed the account.
    return code === 200 || code === 401
  } catch (reason) {
    if (!isUnanswered(reason)) throw reason
    const user = await request({ url: BaseUrl.getUserInfo, endsSession: true }).catch(() => {
      throw reason
    })
    if (user.code !== 401) throw new Error(failureText(reason))
    return true
  }
}
