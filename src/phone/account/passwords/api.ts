/*
 * Sends new passwords to the back-end: a first one, a change by old password or by code, and a
 * reset by address and code. Each goes through settle with a way to send and a way to find out
 * whether an unanswered try took effect, either by replacing the new password with itself or by
 * logging in with it.
 */
import { asRecord } from '@/kit/data'
import { settle } from '@/kit/state'
import { t } from '@/kit/text'
import { BaseUrl } from '@/phone/core/baseUrl'
import { getClientId, request } from '@/phone/core/http'
import type { Contact, Verification } from '../contact'
import type { NewPassword } from './model'

export const RESET_TEMPLATES = { phone: 'SMS_RESET_PASS', email: 'EMAIL_RESET_PASS' } as const

/** Resolves with false when the back-end accepted the request but saved nothing. */
async function save(
  method: 'POST' | 'POST_FORM',
  url: string,
  form: NewPassword,
  proof = {},
): Promise<boolean> {
  const data = { ...proof, newPwd: form.password, newPwd2: form.confirmPassword }
  const { code } = await request({ url, method, data, loadingText: t('tip.tip1294') })
  return code === 200
}

/**
 * Serves both as the change by old password and, with the new password passed as the old one, as
 * the probe in settled.
 */
const replace = (form: NewPassword, oldPassword: string) =>
  save('POST_FORM', BaseUrl.editUserPwd, form, { oldPassword })

/** Once the new password holds, it can be replaced by itself. */
async function settled(form: NewPassword, send: () => Promise<boolean>): Promise<boolean> {
  const isDone = () => replace(form, form.password)
  // An undefined result means that isDone confirmed the change, which counts as saved; ?? still
  // lets a false from save through.
  return (await settle({ name: 'change-password', send, isDone })) ?? true
}

export const setFirstPassword = (form: NewPassword) =>
  settled(form, () => save('POST', BaseUrl.modifyNewPwd, form))

export const changeByOldPassword = (form: NewPassword, oldPassword: string) =>
  settled(form, () => replace(form, oldPassword))

export const changeByCode = (form: NewPassword, captchaCode: string) =>
  settled(form, () =>
    save('POST', BaseUrl.modifyResetPwd, form, { templateId: RESET_TEMPLATES.phone, captchaCode }),
  )

async function isPasswordOf(username: string, password: string): Promise<boolean> {
  const data = { clientId: getClientId(), username, password }
  // This login only tests the password, so it must not touch the session; a token in the reply is
  // the proof.
  const login = await request({ url: BaseUrl.pwdLogin, method: 'POST', data, keepsSession: false })
  return Boolean(asRecord(login.data).token)
}

export async function resetPassword(
  form: NewPassword,
  contact: Contact,
  { address, code }: Verification,
): Promise<boolean> {
  const url = contact === 'phone' ? BaseUrl.modifyForgetPwdByPhone : BaseUrl.modifyForgetPwdByEmail
  // The contact doubles as the field's name: for 'phone' the proof holds phone: address and the
  // template 'SMS_RESET_PASS'.
  const proof = { [contact]: address, templateId: RESET_TEMPLATES[contact], captchaCode: code }
  const isSaved = await settle({
    name: `reset-password:${address}`,
    send: () => save('POST', url, form, proof),
    // The code may be used up.
    isDone: () => isPasswordOf(address, form.password),
  })
  return isSaved ?? true
}
