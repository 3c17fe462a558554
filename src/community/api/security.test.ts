/*
 * Checks that `checkPhoneCode` lets `is_exit` decide the outcome: 1 and null resolve with the
 * text, 0 rejects with it.
 */
import { expect, it, vi } from 'vitest'
import { http } from '@/community/core/http'
import { checkPhoneCode } from './security'

it.each([
  [{ info: '验证成功', is_exit: 1 }, '验证成功'],
  [{ info: '验证成功', is_exit: null }, '验证成功'],
  [{ info: '请完成注册', is_exit: 0 }, expect.objectContaining({ message: '请完成注册' })],
])('a right code with the response %j ends with %s', async (data, outcome) => {
  vi.spyOn(http, 'change').mockResolvedValue({
    statusCode: 200,
    header: {},
    config: { url: '' },
    data: { code: 200, msg: 'ok', data },
  })
  const check = checkPhoneCode({ phone: '', quick_verify: '123456', type: 'mobile' })
  // Turns a rejection into a value, so that one assertion covers both outcomes.
  expect(await check.catch((reason: unknown) => reason)).toEqual(outcome)
})
