/*
 * Checks where a refused password is explained: in the popup, as a toast, or both.
 */
import { expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { usePasswordPrompt } from './usePasswordPrompt'

vi.mock('@/kit/feedback')

it.each([
  ['in the popup alone', {}, true, 0],
  ['also as a toast where a page wants both', { withToast: true }, true, 1],
  ['as a toast to whoever has closed the popup', {}, false, 1],
])('tells why a password was refused %s', async (_, options, isShown, toasts) => {
  vi.mocked(toast).mockClear()
  const prompt = usePasswordPrompt(() => Promise.reject({ code: 400, message: '支付密码错误' }), options)
  prompt.ask()
  const refused = prompt.popup.onFinishUp('000000')
  // With `isShown` false this closes the popup while the request is under way, so the failure
  // finds it closed and raises the toast.
  prompt.popup['onUpdate:show'](isShown)
  await refused
  expect(prompt.popup.errorMsg).toBe('支付密码错误')
  expect(toast).toHaveBeenCalledTimes(toasts)
})
