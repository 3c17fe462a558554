/*
 * Checks that a failure offers the login only for code 401 and only while nobody is logged in.
 */
import { expect, it } from 'vitest'
import { openProtectedStorage } from '@/kit/storage/protected'
import { UserUtil } from '@/phone/core/http'
import { loginRemedy } from './loginRemedy'

it('offers the login only where a retry would be refused again', async () => {
  await openProtectedStorage()
  expect(loginRemedy({ code: 401, message: '登录已失效' })?.text).toBe('btn.logIn')
  expect(loginRemedy({ code: 300, message: '网络异常' })).toBeUndefined()

  // The refusal of a request that was sent before the login.
  UserUtil.save({ userId: '7', SHIRO_SESSION_ID: 'new' })
  // The saved user makes isLogin true, so the same 401 now gets no remedy.
  expect(loginRemedy({ code: 401, message: '登录已失效' })).toBeUndefined()
})
