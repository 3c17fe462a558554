import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { Cancelled } from '@/kit/failure'
import { choose } from '@/kit/feedback'
import { appLogin } from '@/phone/core/http'
import { relaunch } from '@/phone/core/routes'
import { settings } from '@/phone/core/settings'
import { loginAdvice } from './loginForm'
import { useLogin } from './useLogin'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages')
vi.mock('@/phone/core/http', async (load) => ({ ...(await load<object>()), appLogin: vi.fn() }))

/** How `appLogin` rejects after it has shown a failure. */
const shown = (cause: object) => new Cancelled('', { cause })

it('logs in once however often the form is sent, and again after a failure', async () => {
  const { loginForm, switchForm, loginTo, advice } = useLogin({
    protocolCheck: ref(true),
    askConsent: async () => true,
  })
  switchForm()
  Object.assign(loginForm, { userName: 'rider', password: 'ride2025' })

  vi.mocked(appLogin).mockRejectedValueOnce(shown({ message: '账号或密码错误' }))
  await Promise.all([loginTo(), loginTo()])
  expect(appLogin).toHaveBeenCalledOnce()
  expect(advice.value).toBe('account.checkPassword')

  vi.mocked(appLogin).mockResolvedValueOnce({ code: 200, message: '', data: {} })
  await Promise.all([loginTo(), loginTo()])
  expect(appLogin).toHaveBeenCalledTimes(2)
  expect(relaunch).toHaveBeenCalledOnce()
})

it('leaves the advice about a wrong password behind when it has been forgotten', async () => {
  const { loginForm, switchForm, loginTo, forgotPassword, isByPassword, advice } = useLogin({
    protocolCheck: ref(true),
    askConsent: async () => true,
  })
  switchForm()
  Object.assign(loginForm, { userName: 'rider', password: 'wrong' })
  vi.mocked(appLogin).mockRejectedValueOnce(shown({ message: '账号或密码错误' }))
  await loginTo()

  await forgotPassword()
  expect(isByPassword.value).toBe(false)
  expect(advice.value).toBe('')
})

it('carries the phone number from one form to the other, and leaves an e-mail address where it is', () => {
  const { loginForm, switchForm } = useLogin({ protocolCheck: ref(true), askConsent: async () => true })
  loginForm.userPhone = '13800000001'
  switchForm()
  expect(loginForm.userName).toBe('13800000001')

  loginForm.userName = '13800000002'
  switchForm()
  expect(loginForm.userPhone).toBe('13800000002')

  switchForm()
  loginForm.userName = 'rider@example.com'
  switchForm()
  switchForm()
  expect(loginForm).toMatchObject({ userPhone: '13800000002', userName: 'rider@example.com' })
})

it('offers the environments for the developer code, in builds that have one', async () => {
  const { loginForm, loginTo } = useLogin({ protocolCheck: ref(true), askConsent: async () => true })
  Object.assign(loginForm, { userPhone: '246810', phoneCode: '246810' })
  await loginTo()
  expect(choose).not.toHaveBeenCalled()

  settings.developerCode = '246810'
  await loginTo()
  expect(choose).toHaveBeenCalledOnce()
})

it.each([
  ['phoneLogin', shown({ message: '验证码错误或已过期' }), 'account.checkCode'],
  ['pwdLogin', shown({ message: '请求失败', errMsg: 'request:fail timeout' }), 'account.checkNetwork'],
  ['pwdLogin', shown({ message: '系统繁忙' }), undefined],
  ['pwdLogin', shown({ message: '网络异常', errMsg: 'HTTP 500' }), undefined],
  ['pwdLogin', new DOMException('full', 'QuotaExceededError'), undefined],
] as const)('advises only what the failure supports: %s, %o', (type, reason, advice) => {
  expect(loginAdvice(type, reason)).toBe(advice)
})
