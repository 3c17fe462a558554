import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { relaunch } from '@/kit/pages'
import { appLogin } from '@/phone/core/http'
import { useLogin } from './useLogin'

vi.mock('@/kit/pages', () => ({ open: vi.fn(), relaunch: vi.fn() }))
vi.mock('@/phone/core/http', () => ({ appLogin: vi.fn() }))

it('logs in once however often the form is sent, and again after a failure', async () => {
  const { loginForm, switchForm, loginTo, advice } = useLogin({
    protocolCheck: ref(true),
    askConsent: async () => true,
  })
  switchForm()
  Object.assign(loginForm, { userName: 'rider', password: 'ride2025' })

  vi.mocked(appLogin).mockRejectedValueOnce(new Error('wrong'))
  await Promise.all([loginTo(), loginTo()])
  expect(appLogin).toHaveBeenCalledOnce()
  expect(advice.value).toBe('account.checkPassword')

  vi.mocked(appLogin).mockResolvedValueOnce({ code: 200, message: '', data: {} })
  await Promise.all([loginTo(), loginTo()])
  expect(appLogin).toHaveBeenCalledTimes(2)
  expect(relaunch).toHaveBeenCalledOnce()
})
