/*
 * Drives `autoLogin` with the real stores, while the replies are set at `http` and the navigation
 * is mocked. The tests compare which page was opened and which token is left in storage.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { getCurrentPages } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { type CommunityApiEnvelope, http } from '@/community/core/http'
import { relaunch, switchTab } from '@/community/core/routes'
import { useSession } from '@/community/store'
import { autoLogin } from './autoLogin'

vi.mock('@/kit/pages')
vi.mock('@/community/home')

const signed = { appKey: 'k', endtimestamp: '9', sign: 's', token: 't', user_token: 'u' }
/**
 * Read only when a request is answered, like `login`, so a test can still change both after the
 * setup.
 */
let docked: number
let login: CommunityApiEnvelope

beforeEach(() => {
  vi.clearAllMocks()
  setActivePinia(createPinia())
  webStorage.set('token', 'old')
  docked = 1
  login = { code: 200, msg: 'ok', data: { user: { uid: 7 }, token: 'new', token_time: 0 } }
  // With no page below, `openTarget` relaunches instead of replacing.
  vi.mocked(getCurrentPages).mockReturnValue([])
  // Top-level pages refuse a relaunch, which makes `openTarget` fall back to `switchTab`.
  vi.mocked(relaunch).mockImplementation(async (url) => {
    if (url.startsWith('/top')) throw new Error('A top-level page.')
  })
  vi.mocked(switchTab).mockResolvedValue()
  const reply = (data: CommunityApiEnvelope) => ({ statusCode: 200, header: {}, config: { url: '' }, data })
  const accept = (data: object) => reply({ code: 200, msg: 'ok', data })
  vi.spyOn(http, 'get').mockImplementation(async () => accept({ third_party_access_switch: docked }))
  vi.spyOn(http, 'post').mockImplementation(async () => accept({}))
  vi.spyOn(http, 'change').mockImplementation(async () => reply(login))
})

// The target is what follows the first "#": "/#/packageA/a?id=1" gives "/packageA/a?id=1", and a
// whole address is cut in the same way. Without a redirect it is the home page. "not_login" ends
// the old session, so the token "old" must be gone too.
it.each([
  ['the page that was asked for', { ...signed, redirect: '/#/packageA/a?id=1' }, '/packageA/a?id=1', 'new'],
  ['the page where the login began', { ...signed, redirect: 'https://a.cn/c/#/b?id=2' }, '/b?id=2', 'new'],
  ['the home page', signed, '/pages/index/index', 'new'],
  ['the page without a login', { user_token: 'not_login', redirect: '/#/a' }, '/a', ''],
])('opens %s', async (_, query, page, token) => {
  expect(await autoLogin(query)).toBe(true)
  expect(vi.mocked(relaunch).mock.calls).toEqual([[page]])
  expect([webStorage.get('token'), useSession().hasLogin]).toEqual([token, token !== ''])
})

it('switches to a top-level page', async () => {
  await autoLogin({ ...signed, redirect: '/#/top' })
  // `autoLogin` doesn't wait for the page to open, as its success callback drops the promise. The
  // switch may come after it has resolved.
  await vi.waitFor(() => expect(switchTab).toHaveBeenCalledWith('/top'))
})

// The refusal rejects with the text in `data`, whereas a switch of 0 resolves to false without a
// login. The new Pinia drops the configuration in which the switch was still on.
it('stays where it is when the login is refused or no platform may log in', async () => {
  login = { code: 400, msg: 'error', data: '登录链接已过期' }
  await expect(autoLogin(signed)).rejects.toThrow('登录链接已过期')
  docked = 0
  setActivePinia(createPinia())
  expect(await autoLogin(signed)).toBe(false)
  expect(relaunch).not.toHaveBeenCalled()
})
