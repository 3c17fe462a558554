/*
 * Runs the real launch against a stubbed `request` and fake timers, and checks what pages and
 * stores get to see. Each test starts with a stored login of member 7; those about guests clear it
 * first. `launch` isn't awaited, so time passes only through `advanceTimersByTimeAsync`, which
 * also lets promises settle. The paths from `asked` show which steps have run.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { request, type Task } from '@/kit/network'
import { getCurrentPages } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { coverApp } from '@/kit/system'
import { readCommunityUser } from '@/community/api/records/session'
import { isResolve } from '@/community/core/launched'
import { useSession } from '@/community/store'
import { launch } from './launch'
import { useMessageBanner } from './messageBanner'
import { useShell } from './store'

vi.mock('@/kit/network', async (load) => ({ ...(await load<object>()), request: vi.fn() }))
vi.mock('@/kit/pages')
vi.mock('@/community/core/launched', async (load) => ({ ...(await load<object>()), isResolve: vi.fn() }))
vi.mock('./document')

type Reply = Awaited<ReturnType<typeof request>>

/**
 * The network's tasks are promises that can be aborted; here aborting does nothing.
 */
const task = (work: Promise<Reply>): Task<Reply> => Object.assign(work, { abort: () => {} })
const answer = (body: object) => () => task(Promise.resolve({ status: 200, headers: {}, data: body }))
const asked = () => vi.mocked(request).mock.calls.map(([{ url }]) => new URL(url).pathname)

beforeEach(() => {
  // Must come before `launch`, whose time limits and polling would otherwise run on real time.
  vi.useFakeTimers()
  vi.clearAllMocks()
  webStorage.clear()
  setActivePinia(createPinia())
  vi.mocked(getCurrentPages).mockReturnValue([{ route: 'pages/index/index', options: {} }])
  webStorage.set('token', 'mine')
  webStorage.set('userInfo', { uid: 7, nickname: '山野的风' })
})
// Ends the polling.
afterEach(() => useSession().logout())

// Only the hanging request needs the long wait: a step is given up after 8000 ms, which lies
// within the 10,000 that pass here.
it.each([
  ['answer', answer({ code: 200, msg: 'ok', data: {} }), 100],
  ['refuse', answer({ code: 400, msg: 'error', data: '系统繁忙' }), 100],
  ['fail', () => task(Promise.reject({ code: 0, message: '网络异常' })), 100],
  ['hang', () => task(new Promise(() => {})), 10_000],
])('lets pages go on once, with the stored login, when the requests %s', async (_, reply, waitMs) => {
  vi.mocked(request).mockImplementation(reply)
  void launch()
  await vi.advanceTimersByTimeAsync(waitMs)
  expect(isResolve).toHaveBeenCalledOnce()
  expect(useSession().userInfo.nickname).toBe('山野的风')

  // Retries and polling go on after the launch; none of them may release the pages a second time.
  await vi.advanceTimersByTimeAsync(200_000)
  expect(isResolve).toHaveBeenCalledOnce()
})

it('drops a login through another account that was never completed, and goes on', async () => {
  vi.mocked(request).mockImplementation(answer({ code: 200, msg: 'ok', data: {} }))
  // `restoreSession` takes this leftover for a login whose phone number was never bound, and logs
  // out in spite of the stored token.
  webStorage.set('thirdLoginType', 'wx')
  void launch()
  await vi.advanceTimersByTimeAsync(100)
  expect([useSession().hasLogin, webStorage.get('token'), webStorage.get('thirdLoginType')]).toEqual([
    false,
    '',
    '',
  ])

  // The timer that the launch started has to send these three views and reset the count.
  useShell().setViewNum(3)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(asked()).toContain('/commonapi/system/postViewCount')
  expect(useShell().viewNum).toBe(0)
})

it("doesn't take a list's `state` for the return from a login", async () => {
  vi.mocked(request).mockImplementation(answer({ code: 200, msg: 'ok', data: {} }))
  webStorage.clear()
  // The `state` alone gets a guest past `mayLogInByBrowser`. `logInByBrowser` must then stop, as
  // no code comes with it.
  history.replaceState({}, '', '#/packageB/order/order?state=2')
  void launch()
  await vi.advanceTimersByTimeAsync(100)
  expect(asked()).not.toContain('/agapi/Weixin/wechat_qy')
})

it('counts unread messages from a login after the launch until the logout, while it shows', async () => {
  vi.mocked(request).mockImplementation(answer({ code: 200, msg: 'ok', data: {} }))
  const polls = () => asked().filter((path) => path.endsWith('/getIndexMessageInfo')).length
  webStorage.clear()
  void launch()
  await vi.advanceTimersByTimeAsync(100)

  // The app counts as hidden until `comeBack` is called, so the login below must not start the
  // polling yet.
  const comeBack = coverApp()
  useSession().loginAction({
    user: readCommunityUser({ uid: 7 }),
    token: 'mine',
    token_time: 0,
    noJump: true,
  })
  await vi.advanceTimersByTimeAsync(25_000)
  expect(polls()).toBe(0)
  comeBack()
  await vi.advanceTimersByTimeAsync(25_000)
  // One poll at once on coming back, then one after 10 and one after 20 seconds.
  expect(polls()).toBe(3)

  const comeBackAgain = coverApp()
  await vi.advanceTimersByTimeAsync(25_000)
  expect(polls()).toBe(3)
  comeBackAgain()
  await vi.advanceTimersByTimeAsync(0)
  // No time has passed, so the fourth poll comes from the return itself and not from the interval.
  expect(polls()).toBe(4)

  useSession().logout()
  await vi.advanceTimersByTimeAsync(25_000)
  expect(polls()).toBe(4)
})

it("shows nobody another member's messages", async () => {
  const ok = (data: unknown) => ({ status: 200, headers: {}, data: { code: 200, msg: 'ok', data } })
  // Holds the resolver of the pending message list, so that the test decides when the reply
  // arrives.
  let tell = (_: Reply): void => {}
  vi.mocked(request).mockImplementation(({ url }) =>
    url.endsWith('/getMessageList')
      ? task(new Promise((resolve) => (tell = resolve)))
      : task(Promise.resolve(ok({ popup_all_set: 1, user_popup: 1 }))),
  )
  void launch()
  await vi.advanceTimersByTimeAsync(100)
  expect(asked()).toContain('/agapi/Commessage/getMessageList')
  // The logout falls between request and reply: the list that arrives next belongs to a member who
  // has left.
  useSession().logout()
  tell(ok([{ id: 1, title: '订单已发货' }]))
  await vi.advanceTimersByTimeAsync(100)
  expect(useMessageBanner().nowMessage).toBeUndefined()
})
