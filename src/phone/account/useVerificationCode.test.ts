/*
 * Presses the code button against a mocked `sendCode` and fake timers, and checks the ways a press
 * can end: a running countdown, a button that is free again, or a question for the address. `flow`
 * builds a new composable for each test within an effect scope, which owns its reactive effects
 * although no component is mounted.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { alert, toast } from '@/kit/feedback'
import { sendCode } from './api'
import { useVerificationCode } from './useVerificationCode'

vi.mock('@/kit/feedback')
vi.mock('./api')

const flow = (address = '13800000001') =>
  effectScope().run(() => useVerificationCode(() => ({ template: 'SMS_REGANDLOGIN', address })))!

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers()
})

it('sends one code and offers the next after 91 seconds', async () => {
  vi.mocked(sendCode).mockResolvedValue(true)
  const { setPhoneCode, codeBtnText, codeBtnDisabled } = flow()
  // The second press comes while the first is still unanswered, and must not send another code.
  await Promise.all([setPhoneCode(), setPhoneCode()])
  expect(sendCode).toHaveBeenCalledOnce()
  expect(codeBtnText.value).toBe('90s')

  // The countdown starts at 91 and the label shows one less, so after 90 seconds 1 is left: "0s",
  // and still disabled.
  vi.advanceTimersByTime(90_000)
  expect([codeBtnText.value, codeBtnDisabled.value]).toEqual(['0s', true])
  vi.advanceTimersByTime(1000)
  expect([codeBtnText.value, codeBtnDisabled.value]).toEqual(['app.sendVerificationCode', false])
})

it.each([
  ['a refusal', () => Promise.reject({ code: 300, message: '发送过于频繁' }), '发送过于频繁'],
  ['an answer without a code', () => Promise.resolve(false), undefined],
])('can be pressed again after %s', async (_, answer, message) => {
  vi.mocked(sendCode).mockImplementation(answer)
  const { setPhoneCode, codeBtnDisabled } = flow()
  await setPhoneCode()
  expect(codeBtnDisabled.value).toBe(false)
  expect(vi.mocked(toast).mock.calls).toEqual(message ? [[{ text: message, duration: 2000 }]] : [])
})

it('asks for an address before it sends anything', async () => {
  await flow('').setPhoneCode()
  expect(alert).toHaveBeenCalledWith('app.appTip18')
  expect(sendCode).not.toHaveBeenCalled()
})
