/*
 * Checks which button `findRemedy` offers for a failure: a login for a 401 while nobody is logged
 * in, adding a vehicle for `NoVehicle`, and nothing for another code.
 */
import { expect, it } from 'vitest'
import { openProtectedStorage } from '@/kit/storage/protected'
import { UserUtil } from '@/phone/core/http'
import { NoVehicle } from '@/phone/store/useVehicleRecord'
import { findRemedy } from './remedies'

it('offers the login only where a retry would be refused again', async () => {
  await openProtectedStorage()
  expect(findRemedy({ code: 401, message: '登录已失效' })?.text).toBe('btn.logIn')
  expect(findRemedy({ code: 300, message: '网络异常' })).toBeUndefined()

  // The refusal of a request that was sent before the login.
  UserUtil.save({ userId: '7', SHIRO_SESSION_ID: 'new' })
  // The code is still 401, but `UserUtil.isLogin()` is true by now, so no button comes.
  expect(findRemedy({ code: 401, message: '登录已失效' })).toBeUndefined()
})

it('offers to add a vehicle to who has none', () => {
  expect(findRemedy(new NoVehicle())?.text).toBe('common.bind_car1')
})
