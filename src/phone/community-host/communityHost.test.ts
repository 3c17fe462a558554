/*
 * Runs the community's pages inside the real page shell, with a fake frame and a mocked login
 * request. The tests check which address the frame shows, which hooks the host calls there and for
 * which routes it asks a login. `shown` connects them to the frame: they read its address and
 * calls, and fire its load and message events. The clock is fake, so each step has to advance the
 * timers before its effects can be seen. Login, storage, language and environment outlive a test
 * and are set up or reset around each one.
 */
import { createApp, h } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { delay } from '@/kit/delay'
import { back, createPages } from '@/kit/pages'
import { phoneStorage, webStorage } from '@/kit/storage'
import { openProtectedStorage } from '@/kit/storage/protected'
import { coverApp } from '@/kit/system'
import { setLanguage } from '@/kit/text'
import { UserUtil, userTokenStr } from '@/phone/core/http'
import { setEnvironment } from '@/phone/core/http/environment'
import { open, prepareTab, switchTab } from '@/phone/core/routes'
import { getAutoLoginUrl } from './api'
import pages from './pages'

/** Stands in for the frame: the document that it shows, and what the host calls there. */
const shown = vi.hoisted(() => ({
  address: '',
  calls: [] as string[],
  // Both are replaced when a frame is set up, so they act on the latest one.
  load: () => {},
  post: (_: object) => {},
}))
vi.mock('@/kit/webview/WebView.vue', () => ({
  default: {
    props: ['src'],
    emits: ['load', 'message'],
    setup(props: { src: string }, { expose, emit }: { expose: (own: object) => void; emit: Emit }) {
      shown.load = () => emit('load')
      shown.post = (message) => emit('message', [message])
      // `push` returns the new length, so the answer is true each time: the host takes every hook,
      // such as `onAppBack` or `onAppLogin`, as handled by the document.
      expose({ call: (hook: string) => shown.calls.push(hook) > 0 })
      // Rendering also records the address, so `shown.address` follows `src`.
      return () => h('iframe', { title: (shown.address = props.src) })
    },
  },
}))
type Emit = (event: string, value?: unknown) => void

vi.mock('./api')
vi.mock('./options', () => ({ getCommunityOptions: async () => {} }))

const HOME = '/pages/index/index'
const HOUR = 60 * 60 * 1000
const TAB = 'pages/webview/webview1'
const LOGIN = 'pages/login/enterLogin'
/**
 * Has to match the key that `takeTabRoute` reads.
 */
const OPTIONS = `/${TAB}:options`
const LOADING = '/hybrid/html/loading/loading.html?APP_ENV=prod&APP_LANG=zh-CN'
const STANDBY =
  '/hybrid/html/cmty/index.html#/pages/auto-login/auto-login?standby=1&APP_ENV=prod&APP_LANG=zh-CN'
/**
 * What becomes of the signed address: the part after '/#/' moves to the bundled community, and the
 * environment and the language are appended.
 */
const COMMUNITY =
  '/hybrid/html/cmty/index.html#/pages/auto-login/auto-login?sign=1&APP_ENV=prod&APP_LANG=zh-CN'

const icon = { render: () => h('svg') }
const ask = vi.mocked(getAutoLoginUrl)
let close = () => {}

/**
 * With another entry than the tab, the community stays unopened until a test switches to it.
 */
async function openTab(entry = TAB): Promise<void> {
  const tabs = [{ route: TAB, text: 'community', icon, activeIcon: icon }]
  const routes = {
    ...pages,
    [LOGIN]: { page: async () => ({ default: { render: () => '' } }) },
  }
  const app = createApp(createPages({ routes, tabs, entry, topLevel: [] }))
  app.config.globalProperties.$t = (key) => key
  app.mount(document.body.appendChild(document.createElement('div')))
  close = () => app.unmount()
  await vi.advanceTimersByTimeAsync(1000)
}

async function leaveAlone(ms: number): Promise<void> {
  const comeBack = coverApp()
  // Moves the clock without firing timers, so the host notices the pause only by comparing times.
  vi.setSystemTime(Date.now() + ms)
  comeBack()
  await vi.advanceTimersByTimeAsync(0)
}

// Loading the pages' code needs real timers.
beforeAll(() => Promise.all(Object.values(pages).map(({ page }) => page?.())))
beforeEach(async () => {
  vi.useFakeTimers()
  await openProtectedStorage()
  UserUtil.save({ userId: 7, SHIRO_SESSION_ID: 'secret' })
  // The reset also drops one-time answers that an earlier test left unused.
  ask.mockReset().mockResolvedValue('https://cmty.example/#/pages/auto-login/auto-login?sign=1')
  shown.calls = []
  history.replaceState(null, '', '#')
})
afterEach(() => {
  close()
  vi.useRealTimers()
  phoneStorage.clear()
  webStorage.clear()
  setLanguage('zh-CN')
  setEnvironment('prod')
})

it.each([
  ['its first page', {}, HOME],
  ['the page that was left for it', { pageRoute: '/packageB/activity?id=3' }, '/packageB/activity?id=3'],
])('opens the community on %s', async (_, options, route) => {
  phoneStorage.set(OPTIONS, options)
  await openTab()
  expect(ask).toHaveBeenCalledExactlyOnceWith(route)
  expect(shown.address).toBe(COMMUNITY)
  // The route is used up, so a later visit doesn't open it again.
  expect(phoneStorage.get(OPTIONS)).toBe('')
})

it('opens a page that is left for it while the community runs, be it the first one', async () => {
  await openTab()
  await leaveAlone(0)
  for (const pageRoute of ['/packageB/activity?id=3', HOME]) {
    phoneStorage.set(OPTIONS, { pageRoute })
    await leaveAlone(0)
    // The second return finds no route and must not load anything, which is why three requests are
    // expected and not more.
    await leaveAlone(0)
  }
  expect(ask.mock.calls.flat()).toEqual([HOME, '/packageB/activity?id=3', HOME])
})

it('opens a page that is left for it while the login to another is on its way', async () => {
  // The first login takes 5 s, and the wanted route changes meanwhile. The host compares the
  // routes when the answer comes, drops 'sign=old' and asks again.
  ask.mockImplementationOnce(() => delay(5000).then(() => '/#/pages/auto-login/auto-login?sign=old'))
  await openTab()
  phoneStorage.set(OPTIONS, { pageRoute: '/packageB/activity?id=3' })
  await leaveAlone(0)
  await vi.advanceTimersByTimeAsync(5000)
  expect(ask).toHaveBeenLastCalledWith('/packageB/activity?id=3')
  expect(shown.address).toBe(COMMUNITY)
})

it.each([
  ['prod', '/hybrid/html/cmty/index.html'],
  ['test_local', 'http://10.0.0.3:5173/'],
])("shows a developer's own community only where one is developed: in %s %s", async (env, base) => {
  setEnvironment(env)
  UserUtil.save({ userId: 7, [userTokenStr]: 'secret' })
  // Stored in both cases, but `developmentAddress` reads it in 'test_local' alone.
  phoneStorage.set('community_local_address', 'http://10.0.0.3:5173/')
  await openTab()
  expect(shown.address).toBe(`${base}#/pages/auto-login/auto-login?sign=1&APP_ENV=${env}&APP_LANG=zh-CN`)
})

// The second answer has no '/#/', so `communityAddress` finds no route and the host raises a
// failure of its own.
it.each([
  ['a refusal', () => Promise.reject({ code: 300, message: '系统繁忙' })],
  ['an answer that leads nowhere', async () => 'https://cmty.example/'],
])('shows %s, also to a loading page that comes later, and tries again', async (_, answer) => {
  ask.mockImplementation(answer)
  await openTab()
  expect(shown.address).toBe(LOADING)
  // Forgets the `showFail` from the moment of the failure, so the one expected below can only come
  // from the load event.
  shown.calls = []
  shown.load()
  expect(shown.calls).toEqual(['showFail'])

  ask.mockResolvedValue('/#/pages/auto-login/auto-login?sign=1')
  shown.post({ action: 'reloadPage' })
  expect(shown.calls).toContain('showLoading')
  await vi.advanceTimersByTimeAsync(0)
  expect(shown.address).toBe(COMMUNITY)
})

// The limit itself still counts as fresh: 28,800,000 ms keep the document, one more reloads it.
it.each([
  [8 * HOUR, 1],
  [8 * HOUR + 1, 2],
])('shown again %i ms after the last time, it has loaded %i times', async (pause, times) => {
  await openTab()
  // Sets the time of the last show to now. `openTab` lets a second pass after the first show,
  // which would push the exact 8 hours over the limit.
  await leaveAlone(0)
  await leaveAlone(pause)
  expect(ask).toHaveBeenCalledTimes(times)
  expect(shown.calls).toEqual(expect.arrayContaining(['onPageHide', 'onPageShow']))
})

it('tells a document that loads behind another page that it is hidden', async () => {
  await openTab()
  const comeBack = coverApp()
  shown.calls = []
  // The hide came before this document had loaded, so the host has to repeat it on load.
  shown.load()
  comeBack()
  expect(shown.calls).toEqual(['onPageHide', 'onPageShow'])
})

// A second tap counts as double below 250 ms. The opening makes the first request, a double tap
// the second.
it.each([
  [249, 2],
  [250, 1],
])('tapped twice within %i ms, the tab has loaded %i times', async (pause, times) => {
  await openTab()
  const tab = document.querySelector<HTMLElement>('nav button')
  tab?.click()
  await vi.advanceTimersByTimeAsync(pause)
  tab?.click()
  await vi.advanceTimersByTimeAsync(0)
  expect(ask).toHaveBeenCalledTimes(times)
})

it('returns to the page where the session lapsed, also on a retry, but not in a loop', async () => {
  const POST = '/packageA/post-page/post-page?id=5'
  const reload = async (pageRoute?: string) => {
    shown.post({ action: 'reloadPage', pageRoute })
    await vi.advanceTimersByTimeAsync(1000)
  }
  await openTab()
  // The login for the post fails once, and the retry names no route but keeps the post as its
  // target. The third request names the post again 2 s after the first, within the 10 s that count
  // as a loop, so it leads to the first page.
  ask.mockClear().mockRejectedValueOnce({ code: 300, message: '系统繁忙' })
  await reload(POST)
  await reload()
  await reload(POST)
  expect(ask.mock.calls.flat()).toEqual([POST, POST, HOME])
})

it.each([
  ['nothing', () => {}, STANDBY],
  ['a session in a pushed page', () => webStorage.set('token', 'old'), STANDBY],
  ['another language', () => setLanguage('en-US'), COMMUNITY.replace('zh-CN', 'en-US')],
])('uses a community on standby only as it was loaded: after %s', async (_, change, address) => {
  // Starts on another page, so that `prepareTab` builds the community out of sight.
  await openTab(LOGIN)
  await prepareTab(`/${TAB}`)
  await vi.advanceTimersByTimeAsync(1000)
  // On standby the document is loaded, but no hook has been called and no login requested.
  expect([shown.address, shown.calls, ask.mock.calls]).toEqual([STANDBY, [], []])

  change()
  phoneStorage.set(OPTIONS, { pageRoute: '/packageB/activity?id=3' })
  await switchTab(`/${TAB}`)
  await vi.advanceTimersByTimeAsync(0)
  expect(ask).toHaveBeenCalledExactlyOnceWith('/packageB/activity?id=3')
  expect(shown.address).toBe(address)
  // A usable standby document receives the signed address through `onAppLogin` and keeps its own.
  // After a change of language its address no longer equals `standbyAddress()`, so the host goes
  // through the loading page and puts the signed address in the frame.
  expect(shown.calls.includes('onAppLogin')).toBe(address === STANDBY)
})

it('tries again by itself when the network returns, but leaves a running community alone', async () => {
  ask.mockRejectedValueOnce({ code: 300, message: 'offline' })
  await openTab()
  // The first event retries the failed login. The second finds the community running, so the count
  // stays at 2: the failure and the retry.
  for (let times = 0; times < 2; times++) {
    dispatchEvent(new Event('online'))
    await vi.advanceTimersByTimeAsync(0)
  }
  expect([shown.address, ask.mock.calls.length]).toEqual([COMMUNITY, 2])
})

it('lets the document decide what back means', async () => {
  await openTab()
  await open('/pages/webview/webview2', { query: { pageRoute: '/packageA/ucenter-list/page-fans' } })
  await vi.advanceTimersByTimeAsync(0)
  expect(ask).toHaveBeenLastCalledWith('/packageA/ucenter-list/page-fans')

  // The document takes the back of a person, so the page stays and `back` rejects. A back by the
  // program doesn't ask the document.
  await expect(back(1, 'person')).rejects.toBeTruthy()
  expect(shown.calls).toContain('onAppBack')
  expect(await back(1, 'program')).toBe(1)
})

it('shows nothing of the community to who has logged out', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ code: 200 }))
  await openTab()
  UserUtil.logout()
  await vi.advanceTimersByTimeAsync(1000)
  await switchTab(`/${TAB}`)
  await vi.advanceTimersByTimeAsync(1000)
  // `$t` returns the key here, so the page shows the key in place of the text.
  expect(document.body.textContent).toContain('community.guest')
  expect(document.querySelector('iframe')).toBeNull()
  // The one request is from the opening; returning as a guest makes no other.
  expect(ask).toHaveBeenCalledOnce()
})
