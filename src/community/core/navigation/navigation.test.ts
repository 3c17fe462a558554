/*
 * Checks which navigation each way of leaving a page ends in. The page stack and the feedback are
 * mocked: a test sets the stack, runs one action and compares the recorded steps. The mocks reject
 * as the stack would, so the fallback from opening a page to switching tabs runs for real.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import * as feedback from '@/kit/feedback'
import * as pages from '@/kit/pages'
import { routerTo } from '.'
import { customNavigateTo } from './entryRoutes'
import {
  customNavigateBack,
  historyBack,
  publishBackPath,
  replaceOrReturn,
  turnPublishBackPath,
} from './back'

vi.mock('@/kit/pages')
vi.mock('@/kit/feedback')

/**
 * Matches addresses with a leading slash, unlike the routes in the stack.
 */
const topLevel = /^\/pages\/(index|user|forum-page)\//
let ways: string[]

/** Records the navigation, and rejects where the page stack would. */
function go(name: 'open' | 'replace' | 'switchTab'): void {
  vi.mocked<(url: string) => Promise<unknown>>(pages.byAddress[name]).mockImplementation(async (url) => {
    // Opening '/pages/index/index' is rejected here and not recorded, so going home shows up as
    // the tab switch alone. Replacing accepts any address.
    if (name !== 'replace' && topLevel.test(url) !== (name === 'switchTab')) throw { code: 405, message: '' }
    // Only the first argument is recorded: a query passed separately, as to `replace`, does not
    // appear in the step.
    ways.push(`${name} ${url}`)
  })
}

beforeEach(() => {
  ways = []
  // The case that ends publishing without a start needs storage free of an earlier case's route.
  localStorage.clear()
  go('open')
  go('replace')
  go('switchTab')
  vi.mocked(pages.back).mockImplementation(async () => ways.push('back'))
})

/**
 * The comma runs both and returns the promise of the second, which the test awaits.
 */
const publishIn = (route: string) => () => (publishBackPath(route), turnPublishBackPath())
const post = 'packageA/post-page/post-page'
const home = 'switchTab /pages/index/index'

// Columns: name, stack from bottom to top, action, expected steps.
it.each<[string, string[], () => Promise<void>, string[]]>([
  ['back', ['pages/index/index', post], historyBack, ['back']],
  ['back from the only page', [post], historyBack, [home]],
  ['the page right below', [post, 'packageB/pay/pay'], () => replaceOrReturn(`/${post}`), ['back']],
  [
    'the same page for another post',
    [post, 'packageB/pay/pay'],
    () => replaceOrReturn(`/${post}`, { query: { id: 7 } }),
    [`replace /${post}`],
  ],
  [
    'the order that was being paid',
    ['packageB/order/detail', 'packageB/pay/pay'],
    () => replaceOrReturn('/packageB/order/detail', { query: { type: 'shop' } }),
    ['back'],
  ],
  [
    'the card on which a post was edited',
    ['packageA/ucard/ucard', 'user/publish/publish'],
    () => replaceOrReturn('/packageA/ucard/ucard', { query: { forumType: 1 } }),
    ['back'],
  ],
  ['back to the login by itself', ['pages/auto-login/auto-login', post], customNavigateBack, [home]],
  [
    'the end of publishing',
    [post],
    publishIn('packageA/topic/topic-detail'),
    ['replace /packageA/topic/topic-detail'],
  ],
  ['its end on a tab', [post], publishIn('pages/user/index'), ['switchTab /pages/user/index']],
  ['its end on the menu', ['packageB/publish/publish-select'], publishIn(post), [home]],
  ['its end without a start', [post], turnPublishBackPath, [home]],
  [
    'a route with a web address in it',
    [post],
    () => routerTo({ url: '/user/sign-in/webview', query: { url: 'https://x.cn' } }),
    ['open /user/sign-in/webview?url=https%3A%2F%2Fx.cn'],
  ],
  ['the task centre', [post], () => customNavigateTo(12), ['open /user/sign-in/task-center']],
  ['a board', [post], () => customNavigateTo(3, 8), ['open /packageA/forum-detail/normal?fid=8']],
  ['a board that nobody chose', [post], () => customNavigateTo(3), []],
])('finds the way: %s', async (_, routes, leave, taken) => {
  // With empty options on each page, id 7 differs from the page below and leads to a replacement,
  // while `type` and `forumType` are not compared and still lead back.
  vi.mocked(pages.getCurrentPages).mockReturnValue(routes.map((route) => ({ route, options: {} })))
  await leave()
  expect(ways).toEqual(taken)
  // An action that goes nowhere must tell the user why, exactly once.
  expect(vi.mocked(feedback.toast).mock.calls.length).toBe(taken.length ? 0 : 1)
})

it.each([
  ['a page of its own', true, []],
  ['the tab', false, [home]],
])('goes back from a list that the phone has opened in %s', async (_, isLeaving, taken) => {
  const frame = document.createElement('iframe')
  // The answer of `goBack` decides: true ends the step there, false falls through to the home
  // page, since the list is the only page.
  frame.phoneSide = {
    hasOpened: vi.fn(),
    info: vi.fn(),
    post: vi.fn(),
    goBack: async () => isLeaving,
  }
  vi.stubGlobal('frameElement', frame)
  vi.mocked(pages.getCurrentPages).mockReturnValue([
    { route: 'packageA/ucenter-list/page-fans', options: {} },
  ])
  await historyBack()
  // Undone before the check, so that a failing check leaves no stub behind.
  vi.unstubAllGlobals()
  expect(ways).toEqual(taken)
})
