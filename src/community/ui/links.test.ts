import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import * as feedback from '@/kit/feedback'
import * as pages from '@/kit/pages'
import * as system from '@/kit/system'
import { configDeployAddress } from '@/community/core/appConfig'
import '@/community/core/texts'
import { useInit } from '@/community/store'
import { openLink, openWebPage } from './links'
import { openPostLink } from './postLinks'

vi.mock('@/kit/feedback', () => ({ confirm: vi.fn(), toast: vi.fn() }))
vi.mock('@/kit/pages', { spy: true })
vi.mock('@/kit/system', { spy: true })
vi.mock('@/kit/devices/otherApps', () => ({ makePhoneCall: async (number: string) => ways.push(number) }))

let ways: string[]

beforeEach(() => {
  setActivePinia(createPinia())
  useInit().setInitConfig({ url_link_white: ['https://friend.example/'] })
  ways = []
  // Records the page and then rejects, so that `openLink` also runs its fallback to `switchTab`,
  // which accepts the page silently. "/nowhere" fails in both with a 404 and leaves no record.
  vi.mocked(pages.byAddress.open).mockImplementation(async (url) => {
    if (url.startsWith('/nowhere')) throw { code: 404, message: '' }
    ways.push(`page ${url}`)
    return Promise.reject()
  })
  vi.mocked(pages.byAddress.switchTab).mockImplementation(async (url) => {
    if (url.startsWith('/nowhere')) throw { code: 404, message: '' }
  })
  // `push` returns the new length, so this records the address and reports success with true.
  vi.mocked(system.goToAddress).mockImplementation((url) => ways.push(`site ${url}`) > 0)
  vi.mocked(system.openWindow).mockImplementation((url) => ways.push(`window ${url}`) > 0)
  // The first entry makes the length 1, and 1 > 1 is false: the warning is declined, and a row
  // with "warning" must show no "site" after it.
  vi.mocked(feedback.confirm).mockImplementation(async () => ways.push('warning') > 1)
})

it.each([
  ['/packageA/topic/topic-detail?id=3', ['page /packageA/topic/topic-detail?id=3']],
  [
    `${configDeployAddress}packageA/post-page/post-page?id=5&h5guide=1&code=R7`,
    ['page /packageA/post-page/post-page?id=5'],
  ],
  [configDeployAddress, ['page /pages/index/index']],
  [`${location.origin}/hybrid/html/cmty`, ['page /pages/index/index']],
  ['/packageA/topic/topic-detail?APP_ENV=test', ['page /packageA/topic/topic-detail?']],
  ['/nowhere', []],
  ['/\\evil.example/', []],
  [`${configDeployAddress}/evil.example/`, []],
  ['/pages/auto-login/auto-login?user_token=not_login', []],
  ['/./../auto-login/auto-login?user_token=not_login', []],
  [`${location.origin}/hybrid/html/cmty/index.html?a#pages/auto-login/auto-login`, []],
  [`${configDeployAddress}user/login-reg/logging?code=stolen`, []],
  ['/user/sign-in/webview?url=https://evil.example/', []],
  [`${location.origin}/uploads/drawing.svg`, ['warning']],
  [`${location.protocol}//${location.hostname}.evil.example/`, ['warning']],
  ['https://friend.example/', ['site https://friend.example/']],
  ['https://friend.example/other', ['warning']],
  ['friend.example/other', ['warning']],
  ['javascript:alert(1)', []],
  ['intent://scan/#Intent;end', []],
])('follows %s in a post', async (href, taken) => {
  await openPostLink(href)
  expect(ways).toEqual(taken)
})

// The second line of the warning must name the host that would really open. Whatever precedes an
// "@" in front of the host is dropped, but an "@" in the path or query stays.
it.each([
  ['https://www.official.com@evil.example/a?b=@c', 'https://evil.example/a?b=@c'],
  ['official@evil.example', 'https://evil.example/'],
  ['https://shop.example/@official', 'https://shop.example/@official'],
])('warns before %s of %s', async (href, named) => {
  await openPostLink(href)
  const [dialog] = vi.mocked(feedback.confirm).mock.lastCall ?? []
  expect(dialog?.content?.split('\n')[1]).toBe(named)
})

// `target` matters only for web addresses: "/nowhere" with "blank" is still tried as a page. The
// `wxid` row ends with a message, although it is a web address too.
it.each([
  [{ url: '' }, []],
  [{ url: '/packageB/coupon-page/coupon' }, ['page /packageB/coupon-page/coupon']],
  [{ url: 'https://shop.example/a' }, ['site https://shop.example/a']],
  [{ url: 'https://shop.example/a', target: 'blank' }, ['window https://shop.example/a']],
  [{ url: '/nowhere', target: 'blank' }, []],
  [{ url: '/nowhere' }, []],
  [{ url: 'https://shop.example/?wxid=gh_1' }, []],
  [{ url: 'tel:400-800-1234' }, ['400-800-1234']],
])('follows the arranged link %o', async (link, taken) => {
  await openLink(link)
  expect(ways).toEqual(taken)
})

it('stays on the page where the back office has set no address', async () => {
  await openWebPage('')
  expect(ways).toEqual([])
})
