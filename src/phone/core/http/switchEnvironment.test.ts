/*
 * Runs a switch of environment against an emptied storage and looks at what it leaves behind: the
 * addresses in use, the stored keys and the login. The first test goes on from the switch to a
 * login request and a cleared cache, so its steps build on each other and can't be reordered. The
 * second returns to production, which asks for no address.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { prompt } from '@/kit/feedback'
import { phoneStorage } from '@/kit/storage'
import { openProtectedStorage } from '@/kit/storage/protected'
import { BaseUrl, getH5ReportBase } from '../baseUrl'
import { settings } from '../settings'
import { BASE_URL, cacheUtil, ENV, request, updateBaseUrlConfig, UserUtil } from '.'

vi.mock('../routes', () => ({ relaunch: async () => {} }))
vi.mock('@/kit/feedback')

beforeEach(async () => {
  localStorage.clear()
  await openProtectedStorage()
})

it('asks for the address of a test back-end until there is one, and works with it from then on', async () => {
  vi.mocked(prompt).mockResolvedValueOnce(' ').mockResolvedValueOnce('10.0.0.2:8080/ ')
  await updateBaseUrlConfig('test')
  expect([ENV, BASE_URL.openApi]).toEqual(['test', 'http://10.0.0.2:8080'])
  expect(getH5ReportBase()).toBe(`${settings.testWeb}/app/share/`)

  const log = vi.spyOn(console, 'info').mockReturnValue()
  const send = vi.fn<typeof fetch>(async () =>
    Response.json({ code: 200, data: { user: {}, token: 'secret' } }),
  )
  vi.stubGlobal('fetch', send)
  await request({ url: BaseUrl.pwdLogin, method: 'POST' })
  expect(String(send.mock.calls[0]?.[0])).toMatch(/^http:\/\/10\.0\.0\.2:8080\/openApi\/user\/pwd\/login\?/)
  expect(UserUtil.get()?.SHIRO_SESSION_ID_EP).toBe('secret')
  // The login reply carries the token, which must not reach the console.
  expect(JSON.stringify(log.mock.calls)).not.toContain('secret')

  phoneStorage.set('home/7/car', {})
  phoneStorage.set('_trk_if', [{}])
  phoneStorage.set('lf_dvr_local_files', {})
  // Of the three keys just set, only "home/7/car" goes; the chosen environment and its address
  // stay as well.
  cacheUtil.delAll()
  expect(phoneStorage.keys().sort()).toEqual([
    'DevBaseUrl_test_openApi',
    'ENV',
    '_trk_if',
    'lf_dvr_local_files',
  ])
  // Clearing the cache doesn't log the rider out.
  expect(UserUtil.isLogin()).toBe(true)
})

it('returns to the production back-end and forgets the community of a developer', async () => {
  phoneStorage.set('community_local_address', 'http://10.0.0.3/')
  await updateBaseUrlConfig('prod')
  expect([ENV, BASE_URL.openApi]).toEqual(['prod', settings.openApi])
  expect(phoneStorage.get('community_local_address')).toBe('')
  expect(phoneStorage.get('AI_CONFIG')).toMatchObject({ headers: { 'X-Vezod-Auth': settings.aiAccess } })
})
