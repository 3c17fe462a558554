/*
 * Checks who passes `judgeLoginRedirect`, where a guest is sent, and which page follows the login
 * or its abandonment. Each case starts with empty storage, a new store and the search page on
 * show, on a fake clock that the test must advance before the delayed redirect happens. What the
 * login remembers is read back through `takeGuestPage` or `jumpLoginRedirectUrl`.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { getCurrentPages } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { goToAddress } from '@/kit/system'
import { host } from '@/kit/webview'
import { markMemberPage, navToLoginUrl, takeGuestPage } from '@/community/core/login'
import { relaunch } from '@/community/core/routes'
import { useSession } from '@/community/store'
import { judgeLoginRedirect } from './session'
import './texts'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages')
vi.mock('@/kit/system', async (load) => ({ ...(await load<object>()), goToAddress: vi.fn() }))

const NOW = 1_750_000_000
const LOGIN = '/user/login-reg/ophonelogin'

const showPage = (route: string, options = {}) =>
  vi.mocked(getCurrentPages).mockReturnValue([{ route, options }])

beforeEach(() => {
  // The extra 999 ms are rounded down, so the current second is still `NOW`.
  vi.useFakeTimers({ now: NOW * 1000 + 999 })
  vi.clearAllMocks()
  webStorage.clear()
  setActivePinia(createPinia())
  vi.mocked(relaunch).mockResolvedValue()
  showPage('packageA/search/search', { word: '弯道 50%&湿滑' })
})

// With a margin of 15 seconds, `NOW + 15` is just valid, since 15 > 15 is false, and `NOW + 14`
// has expired. An empty time never expires, and a token without `userInfo` counts as a guest.
it.each([
  [{ token: 'a', token_time: '', userInfo: { uid: 1 } }, undefined],
  [{ token: 'a', token_time: String(NOW + 15), userInfo: { uid: 1 } }, undefined],
  [{ token: 'a', token_time: NOW + 14, userInfo: { uid: 1 } }, '登录态过期，请重新登录'],
  [{ token: 'a', token_time: NOW + 900 }, '请先登录~'],
  [{}, '请先登录~'],
])('lets members through, not guests: %o', async (stored, reason) => {
  Object.entries(stored).forEach(([key, value]) => webStorage.set(key, value))
  const { token }: { token?: string } = stored
  expect(judgeLoginRedirect()).toBe(reason === undefined)
  expect(vi.mocked(toast).mock.calls).toEqual(reason ? [[reason]] : [])
  // Only an expired session is logged out; a guest's leftover token stays in storage.
  expect(webStorage.get('token')).toBe(reason === '登录态过期，请重新登录' ? '' : (token ?? ''))

  // The message comes at once, the login page only after 600 ms.
  expect(relaunch).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(600)
  expect(vi.mocked(relaunch).mock.calls).toEqual(reason ? [[LOGIN]] : [])
})

it.each([
  [
    'goes on with a page that is open to guests',
    'packageA/topic/topic-detail',
    '/packageA/topic/topic-detail?plan=2',
  ],
  ["isn't sent back to one that would ask again", 'packageA/topic/my-topic', ''],
])('who gives up the login after their session lapsed %s', async (_, route, expected) => {
  const options: Record<string, string> = {}
  showPage(route, options)
  webStorage.set('token', 'a')
  webStorage.set('userInfo', { uid: 1 })
  if (!expected) markMemberPage()

  // The page gains this option after it was shown and marked. The address to return to must
  // include it, and the mark must still hold.
  options.plan = '2'
  webStorage.set('token_time', NOW - 1)
  judgeLoginRedirect()
  await vi.advanceTimersByTimeAsync(600)
  expect(takeGuestPage()).toBe(expected)
})

// The questionnaire is marked as a member's page, so the way back skips it and leads to the post
// below.
it('leads who gives up the login back to the post whose questionnaire needs it', async () => {
  const post = { route: 'packageA/post-page/post-page', options: { id: '7' } }
  vi.mocked(getCurrentPages).mockReturnValue([
    post,
    { route: 'packageB/question/questionnaire', options: {} },
  ])
  markMemberPage()
  judgeLoginRedirect()
  await vi.advanceTimersByTimeAsync(600)
  expect(takeGuestPage()).toBe('/packageA/post-page/post-page?id=7')
})

it('comes back from the login to the page that asked for it', () => {
  navToLoginUrl(true)
  // Asking again from a login page neither opens another one nor replaces the remembered search
  // page.
  for (const login of ['ophonelogin', 'adminlogin', 'login-reg']) {
    showPage(`user/login-reg/${login}`)
    navToLoginUrl(true)
  }
  expect(relaunch).toHaveBeenCalledOnce()
  useSession().jumpLoginRedirectUrl()
  // The word contains "%" and "&", which would break the query if they weren't encoded.
  const word = encodeURIComponent('弯道 50%&湿滑')
  expect(relaunch).toHaveBeenLastCalledWith(`/packageA/search/search?word=${word}`)
})

// Goes through three setups in turn: inside the phone app without a login address, then with one,
// and finally in a browser without one.
it('leaves the login to the platform around the community', () => {
  const post = vi.spyOn(host, 'postMessage')
  const isPhone = vi.spyOn(host, 'isPhone').mockReturnValue(true)
  webStorage.set('thirdPartyAccessSwitch', true)
  navToLoginUrl(true)
  const pageRoute = `/packageA/search/search?word=${encodeURIComponent('弯道 50%&湿滑')}`
  expect(post).toHaveBeenCalledWith({ action: 'reloadPage', pageRoute })

  webStorage.set('thirdPartyLoginUrl', 'https://rider.example/login')
  location.hash = '#/packageA/search/search'
  navToLoginUrl(true)
  location.hash = ''
  // The query is encoded a second time here, because the whole page address becomes the value of
  // one parameter.
  const page = encodeURIComponent(`${location.origin}/#${pageRoute}`)
  const address = `https://rider.example/login?dbredirect=${page}`
  expect(goToAddress).toHaveBeenCalledWith(address)
  expect(webStorage.get('loginRedirectUrl')).toBe('')

  isPhone.mockReturnValue(false)
  webStorage.remove('thirdPartyLoginUrl')
  navToLoginUrl(true)
  // Exactly one call also proves that the two setups before it never opened our own login page.
  expect(relaunch).toHaveBeenCalledExactlyOnceWith(LOGIN)
})
