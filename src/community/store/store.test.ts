/*
 * Tests the stores together, through the index of this folder: configuration, login and logout,
 * the member's rights, picked goods and unread messages. Each test starts with empty storage, a
 * new Pinia and requests that stay pending, and replaces the HTTP mocks when it needs an answer.
 * The login helpers go through the real session store, so their effects on other stores are tested
 * as well.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { alert } from '@/kit/feedback'
import { onLogin, restartFor } from '@/kit/login'
import { byAddress } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { http } from '@/community/core/http'
import { readCommunityUser } from '@/community/api/records/session'
import { switchTab } from '@/community/core/routes'
import {
  type LoginPayload,
  memberRef,
  useAccount,
  useInit,
  usePageCache,
  usePickedGoods,
  useSession,
  useUnread,
} from '.'

vi.mock('@/kit/feedback')
// With spy the real functions still run and their calls are recorded; the other two modules are
// replaced by automatic mocks.
vi.mock('@/kit/login', { spy: true })
vi.mock('@/kit/pages')

beforeEach(() => {
  vi.clearAllMocks()
  vi.mocked(switchTab).mockResolvedValue()
  // loginAction calls catch on the result, so a mock that returned undefined would throw.
  vi.mocked(byAddress.relaunch).mockResolvedValue()
  webStorage.clear()
  setActivePinia(createPinia())
  // These promises never settle, so the requests that a login starts neither fill a store nor
  // fail. Setting them here also overrides an answer that an earlier test left, since clearing
  // mocks may keep it.
  vi.spyOn(http, 'post').mockReturnValue(new Promise(() => {}))
  vi.spyOn(http, 'get').mockReturnValue(new Promise(() => {}))
})

it('takes settings over the known ones and reads flags however they are written', () => {
  const init = useInit()
  expect([init.config.invite_open, init.config.picture_magnification]).toEqual([true, 1])
  init.setInitConfig({
    website_name: '车友社区',
    community: { forum_name: '圈子' },
    shop: '0',
    need_invite: '0',
  })
  init.setInitConfig({
    community: { user_name: '圈主' },
    third_login: '1',
    doc_type: 'pdf, doc',
    app_logo: '/logo.png',
  })
  // Settings merge at the top level only: website_name survives the second call, but community is
  // taken whole, so the forum_name of the first call gives way to an empty text.
  expect(init.config).toMatchObject({
    website_name: '车友社区',
    community: { forum_name: '', user_name: '圈主' },
    shop: false,
    need_invite: false,
    third_login: true,
    doc_type: ['pdf', 'doc'],
    app_logo: `${location.origin}/logo.png`,
  })
})

// For these three settings only the text '1' means on; the number 1 counts as off.
it.each([
  ['1', true],
  [1, false],
])('takes price plans, payouts to the wallet and other logins as switched on by %j: %j', (sent, isOn) => {
  const init = useInit()
  const all = <T>(state: T) => ({
    group_payment_is_open: state,
    withdraw_to_wallet: state,
    third_login: state,
  })
  init.setInitConfig(all(sent))
  expect(init.config).toMatchObject(all(isOn))
})

it('still knows how the site looks at the next start, before the configuration has come', async () => {
  const data = { code: 200, msg: 'ok', data: { picture_magnification: '2', open_list: ['falls_list'] } }
  vi.mocked(http.get).mockResolvedValue({ statusCode: 200, header: {}, config: { url: '' }, data })
  await useInit().updateInitConfig()
  // A new Pinia stands for the next start while storage is kept, so the values must come from
  // outside the stores, and isLoaded is false again.
  setActivePinia(createPinia())
  expect(useInit()).toMatchObject({
    isLoaded: false,
    config: { picture_magnification: 2, open_list: ['falls_list'] },
  })
})

it('tells once when one of several features is off, but not before that is known', () => {
  const init = useInit()
  // Nothing is listed as open yet, but as long as isLoaded is false the answer is yes.
  expect(init.getHaveEmpowerModal('event')).toBe(true)
  init.setInitConfig({ open_list: ['agapi_rank', 'event'] })
  init.isLoaded = true
  // Names must match whole: the listed 'agapi_rank' doesn't switch on 'agapi'.
  expect(init.getHaveEmpower('agapi')).toBe(false)
  expect(init.getHaveEmpowerModal({ a: 'agapi_rank', b: 'event' })).toBe(true)
  expect(alert).not.toHaveBeenCalled()
  // Two of the three are off, shop and box, yet the member sees a single alert.
  expect(init.getHaveEmpowerModal({ a: 'agapi_rank', b: 'shop', c: 'box' })).toBe(false)
  expect(alert).toHaveBeenCalledOnce()
})

/**
 * Makes the smallest valid login: uid 1 gets the token 't1'. The options come last, so they can
 * override each part.
 */
const logIn = (uid: number, options: Partial<LoginPayload> = {}) =>
  useSession().loginAction({ user: readCommunityUser({ uid }), token: `t${uid}`, token_time: '', ...options })
const logOut = () => useSession().logout()

it('counts as logged in when what a guest was refused loads again', () => {
  const session = useSession()
  const states: boolean[] = []
  const scope = effectScope()
  // The callback records hasLogin at the moment it runs, so loginAction has to set it before it
  // calls showUser.
  scope.run(() => onLogin(() => states.push(session.hasLogin)))
  logIn(3)
  scope.stop()
  expect(states).toEqual([true])
})

it.each([
  ['a logout', logOut],
  ['a new login', () => logIn(1)],
])("forgets the member's data after %s", (_, step) => {
  // The second case logs the same member in again: the reset depends on the login, not on a change
  // of uid. It is synchronous, so the checks after step need no await.
  logIn(1)
  const cached = memberRef<string[]>(() => [])
  cached.value.push('骑行')
  usePageCache().setPageCache({ name: 'mineCache', key: 'boards', value: ['骑行'] })
  expect(usePageCache().getPageCache('mineCache')).toEqual({ boards: ['骑行'] })

  step()
  expect(cached.value).toEqual([])
  expect(usePageCache().getPageCache('mineCache')).toBeUndefined()
})

it.each<[string, () => void, string?]>([
  ['the same member', () => logIn(1)],
  ['the same person, whose accounts were merged', () => logIn(2, { noJump: true })],
  ['another member', () => logIn(2), '/packageB/product/product?id=1'],
  [
    'a new member',
    () => logIn(2, { nextPage: '/user/login-reg/perfect-userinfo' }),
    '/user/login-reg/perfect-userinfo',
  ],
])('gives only another member a document of their own: %s', (_, logInNext, address) => {
  // The logout keeps lastUid at '1', which lets the next login notice a change of member. With
  // noJump uid 2 still counts as the same person. Otherwise restartFor gets nextPage, or else the
  // part of the stored return address after the '#'.
  logIn(1)
  logOut()
  webStorage.set('loginRedirectUrl', 'https://a.cn/c/#/packageB/product/product?id=1')
  logInNext()
  expect(vi.mocked(restartFor).mock.calls).toEqual(address ? [['2', address]] : [])
  // When the member changes, loginAction returns before it sets hasLogin, but the new token is
  // already stored for the restarted document.
  expect(useSession().hasLogin).toBe(!address)
  expect(webStorage.get('token')).toMatch(/^t/)
})

it("asks for the member's rights until they arrive, also when another document renews the login", async () => {
  vi.useFakeTimers()
  vi.mocked(http.post).mockRejectedValue({ code: 0, message: 'offline' })
  logIn(1)
  await vi.advanceTimersByTimeAsync(2_000)
  // Stands for another document renewing the login: the token changes while the stored user stays
  // the same, so asking must go on. The token changes once more during the answer, which must
  // still be accepted.
  webStorage.set('token', 'second')
  vi.mocked(http.post).mockImplementation(async () => {
    webStorage.set('token', 'third')
    return {
      statusCode: 200,
      header: {},
      config: { url: '' },
      data: { code: 200, msg: 'ok', data: { send_thread: 1 } },
    }
  })
  expect(useAccount().userPower.send_thread).toBe(false)
  // The async variant also lets promises settle between timers, which the repeated attempts depend
  // on.
  await vi.advanceTimersByTimeAsync(2_000)
  expect(useAccount().userPower.send_thread).toBe(true)
  vi.useRealTimers()
})

it('removes the stored session at a logout', () => {
  const session = useSession()
  logIn(1)
  logOut()
  expect([session.hasLogin, session.userInfo.uid, webStorage.get('token')]).toEqual([false, '', ''])
})

it('keeps what was picked for an editor while another one is open above it', () => {
  const picked = usePickedGoods()
  const [below, above] = [effectScope(), effectScope()]
  const own = below.run(picked.startGoods)
  picked.updateShareGoodsList({ id: '1' })
  above.run(picked.startGoods)
  // Each scope gets a list of its own, and the store shows that of the scope started last.
  // Stopping the upper one brings back the list below it, with its pick intact.
  expect(picked.shareGoodsList).toEqual([])
  picked.updateShareGoodsList({ id: '2' })
  expect(own?.goods.value).toEqual([{ id: '1' }])
  above.stop()
  expect(picked.shareGoodsList).toEqual([{ id: '1' }])
  below.stop()
})

it('removes a choice that is picked again', () => {
  const goods = usePickedGoods()
  // The list grows to 1 and '2'; then '1' matches the number 1 as text and removes it, which
  // leaves '2'.
  for (const id of [1, '2', '1']) goods.updateShareGoodsList({ id })
  expect(goods.shareGoodsList).toEqual([{ id: '2' }])
  goods.updateShareGoodsList([])
  expect(goods.shareGoodsList).toEqual([])
})

it('keeps a count of unread messages that came later than the next one was asked for', async () => {
  logIn(1)
  const unread = useUnread()
  const data = { code: 200, msg: 'ok', data: { message_count: 3 } }
  vi.mocked(http.post).mockResolvedValue({ statusCode: 200, header: {}, config: { url: '' }, data })
  await unread.refreshMsg()
  expect(unread.messageCount).toBe(3)

  // Not awaited yet: the count is set to 0 while the request is under way, so its answer of 3 is
  // older and must not overwrite it.
  const asked = unread.refreshMsg()
  unread.setMessageCount(0)
  await asked
  expect(unread.messageCount).toBe(0)
})
