/*
 * Submits the same password reset twice, where the first request gets no answer and the second is
 * refused because the code is used up. Whether the mocked login accepts the new password decides
 * the outcome: if it does, the earlier reset went through and the login is offered; if not, the
 * refusal is shown.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { confirm, toast } from '@/kit/feedback'
import { forgetPassword, passwordLogin } from '@/community/api/logins'
import { readLoginSession } from '@/community/api/records/session'
import { useReset } from './useReset'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages')
vi.mock('@/community/api/logins')
vi.mock('@/community/ui/login/codes', () => ({ useCodeSender() {} }))
// Runs the delayed dialog at once, so `confirm` has been called, if at all, by the time `submit`
// resolves.
vi.mock('@/community/ui/page/delay', () => ({ useDelay: () => (_: number, run: () => unknown) => run() }))
vi.mock('../steps', () => ({ useSiteConfig() {} }))

const LOST = { code: 0, message: '网络繁忙', isUnanswered: true }
const USED_UP = { code: 400, message: '验证码错误' }

beforeEach(() => vi.clearAllMocks())

it.each([
  ['that was carried out counts as done, though its code is used up', true],
  ['that never arrived shows why the next try is refused', false],
])('a reset without an answer %s', async (_, holds) => {
  vi.mocked(forgetPassword).mockRejectedValueOnce(LOST).mockRejectedValue(USED_UP)
  // The login that checks the reset is lost as well, so the first submit can't tell what happened
  // and must not offer the login.
  vi.mocked(passwordLogin).mockRejectedValueOnce(LOST)
  if (holds) vi.mocked(passwordLogin).mockResolvedValue(readLoginSession({}))
  else vi.mocked(passwordLogin).mockRejectedValue({ code: 400, message: '密码错误' })

  const { form, submit } = useReset()
  Object.assign(form, { account: '13800000002', password: 'again2026', code: '482913' })
  await submit()
  expect(confirm).not.toHaveBeenCalled()
  await submit()
  expect(confirm).toHaveBeenCalledTimes(holds ? 1 : 0)
  if (!holds) expect(toast).toHaveBeenLastCalledWith(expect.objectContaining({ text: USED_UP.message }))
})
