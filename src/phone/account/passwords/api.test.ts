/*
 * Checks how resetPassword settles a reset whose answer was lost. The first try gets no answer; on
 * the second, the reset request would be refused in both cases, so the outcome hangs on whether a
 * login with the new password yields a token.
 */
import { expect, it, vi } from 'vitest'
import { openProtectedStorage } from '@/kit/storage/protected'
import { UserUtil } from '@/phone/core/http'
import { resetPassword } from './api'

vi.mock('@/kit/feedback')

const USED_UP = { code: 500, message: '验证码错误或已过期' }

it.each([
  ['that was carried out counts as done, and logs nobody in', true],
  ['that never arrived shows why the next try is refused', false],
])('a reset without an answer %s', async (_, holds) => {
  vi.spyOn(console, 'error').mockReturnValue()
  await openProtectedStorage()
  const login = { code: 200, data: { user: { userId: 7 }, token: 'secret' } }
  const reset = () => resetPassword(form, 'phone', { address: '13800000001', code: '482913' })
  const form = { password: 'ride2026', confirmPassword: 'ride2026' }

  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('lost')))
  await expect(reset()).rejects.toMatchObject({ isUnanswered: true })
  vi.stubGlobal('fetch', async (url: string) =>
    Response.json(holds && url.includes('pwd/login') ? login : USED_UP),
  )
  if (holds) await expect(reset()).resolves.toBe(true)
  else await expect(reset()).rejects.toMatchObject({ message: USED_UP.message })
  // Even where the probing login returned a token, the rider must stay logged out, which is what
  // keepsSession: false is for.
  expect(UserUtil.isLogin()).toBe(false)
})
