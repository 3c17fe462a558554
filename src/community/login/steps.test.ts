/*
 * Puts registrations through four endings and looks at what each leaves behind: whether the member
 * was logged in, and whether the next code checks call the account new. Lost answers and visitors
 * who left the login pages must be remembered until someone gets into the account; refusals and
 * finished logins must not be.
 */
import { expect, it, vi } from 'vitest'
import { getCurrentPages } from '@/kit/pages'
import { quickCheckVerify, quickRegister } from '@/community/api/logins'
import { readLoginSession } from '@/community/api/records/session'
import { enter } from '@/community/ui/login/session'
import { checkCode, register } from './steps'

vi.mock('@/kit/delay', async (load) => ({ ...(await load<object>()), delay: async () => {} }))
vi.mock('@/kit/feedback')
vi.mock('@/kit/pages')
vi.mock('@/community/api/logins')
vi.mock('@/community/ui/login/session')

const LOGIN = 'user/login-reg/ophonelogin'
/**
 * The route of the last page decides whether `finishLogin` goes on or throws `Cancelled`.
 */
const showPage = (route: string) => vi.mocked(getCurrentPages).mockReturnValue([{ route, options: {} }])

it.each([
  [
    'whose answer was lost leads on to the profile, once',
    { message: '网络繁忙', isUnanswered: true },
    LOGIN,
    [true, false],
  ],
  ['that was refused says nothing of the account', { message: '暂未开放注册' }, LOGIN, [false, false]],
  ['that was answered has led there itself', undefined, LOGIN, [false, false]],
  ['that was left logs nobody in until the next try', undefined, 'user/admin/admin', [true, false]],
])('a registration %s', async (_, failure, route, isNew) => {
  vi.mocked(enter).mockClear()
  showPage(route)
  const session = readLoginSession({ token: 'a' })
  vi.mocked(quickCheckVerify).mockResolvedValue(session)
  vi.mocked(quickRegister).mockImplementation(async () => (failure ? Promise.reject(failure) : session))

  const account = { account: '13900000009', code: '123456' }
  // `register` passes each failure on after noting it; only what it noted matters here.
  await register(account).catch(() => {})
  const hasEntered = !failure && route === LOGIN
  expect(vi.mocked(enter).mock.calls).toEqual(hasEntered ? [[{ ...session, is_new: true }]] : [])
  // `checkCode` takes the account off the unconfirmed ones as it reads it, so of two checks in a
  // row only the first can report a new member.
  const next = async () => (await checkCode(account.account, account.code))?.is_new
  expect([await next(), await next()]).toEqual(isNew)
})
