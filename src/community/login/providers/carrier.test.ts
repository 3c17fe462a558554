/*
 * Checks that the carrier login creates no account once the visitor has left the one-click page.
 * The page stack and the API are mocked, and the route changes in the middle of the login.
 */
import { expect, it, vi } from 'vitest'
import { getCurrentPages } from '@/kit/pages'
import { getCarrierPhone, loginAccount } from '@/community/api/logins'
import { readLoginSession } from '@/community/api/records/session'
import { logInByCarrier } from './carrier'

vi.mock('@/kit/delay', async (load) => ({ ...(await load<object>()), delay: async () => {} }))
vi.mock('@/kit/devices', () => ({
  carrier: { isOffered: () => true, preLogin: async () => {}, login: async () => ({ access_token: 'a' }) },
}))
vi.mock('@/kit/feedback')
vi.mock('@/kit/pages')
vi.mock('@/community/api/logins')
vi.mock('@/community/ui/login/session')

it.each([
  ['registers nobody who leaves while the number is looked up', 'packageB/wallet/wallet', 0],
  ['registers nobody who would rather use another number', 'user/login-reg/ophonelogin', 0],
  ['goes on for who stays', 'user/login-reg/login-reg', 1],
])('%s', async (_, next, logins) => {
  const showPage = (route: string) => vi.mocked(getCurrentPages).mockReturnValue([{ route, options: {} }])
  showPage('user/login-reg/login-reg')
  // Clearing the calls lets each case count its own logins.
  vi.mocked(loginAccount)
    .mockClear()
    .mockResolvedValue(readLoginSession({ token: 'a' }))
  // The page changes during the lookup, after the first check of the route has passed, so the
  // check that follows has to catch it.
  vi.mocked(getCarrierPhone).mockImplementation(async () => {
    showPage(next)
    return '13900000009'
  })
  // Leaving makes the login throw `Cancelled`; only the number of calls matters here.
  await logInByCarrier().catch(() => {})
  expect(loginAccount).toHaveBeenCalledTimes(logins)
})
