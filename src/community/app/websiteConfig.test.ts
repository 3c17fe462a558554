/*
 * Runs the static configuration script as a page load would and checks which site it chooses,
 * which environment and language it stores, and whether it empties the community's storage.
 * `frame` sets the surroundings and `start` the address, both before the script runs. The storage
 * is filled before each test, so that a test can tell what has been kept and what has been
 * removed.
 */
import { readFileSync } from 'node:fs'
import { beforeEach, expect, it, vi } from 'vitest'
import { asRecord } from '@/kit/data'
import { documentTexts, phoneStorage, webStorage } from '@/kit/storage'
import { expectReturn } from '@/community/core/expectReturn'

/**
 * Compiled once, but each call runs the whole script again on the storage that the previous run
 * left.
 */
const script = new Function(readFileSync('public/hybrid/html/cmty/static/websiteConfig.js', 'utf8'))

/**
 * `replaceState` changes the address without loading anything. A `state` of null is a newly opened
 * address; an object is what a reload finds in the history.
 */
function start(hash: string, state: unknown = null) {
  history.replaceState(state, '', `/hybrid/html/cmty/index.html${hash}`)
  script()
  const { configPlatformToken } = asRecord(Reflect.get(window, 'websiteConfig'))
  return {
    site: String(configPlatformToken).startsWith('Bv3K') ? 'test' : 'prod',
    env: documentTexts.get('APP_ENV'),
    lang: documentTexts.get('APP_LANG'),
    isEmptied: webStorage.get('token') === '',
  }
}

/** Puts the document into a frame. Only the phone's own knows whether the phone has opened the address. */
function frame(hasOpened?: boolean): void {
  const element = document.createElement('iframe')
  if (hasOpened !== undefined) {
    element.phoneSide = { hasOpened: () => hasOpened, info: vi.fn(), post: vi.fn(), goBack: vi.fn() }
  }
  // With a parent other than the window itself, the document counts as framed.
  vi.stubGlobal('parent', {})
  vi.stubGlobal('frameElement', element)
}

// The values differ in what may happen to them: the token and the logo go when the storage is
// emptied, while `userRecommendOpen`, the phone's own token and the session storage must survive.
beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue()
  documentTexts.set('APP_ENV', 'test')
  documentTexts.set('APP_LANG', 'en-US')
  documentTexts.set('custom_logo', './own.ico')
  webStorage.set('token', 'old')
  webStorage.set('userRecommendOpen', false)
  phoneStorage.set('web:token', "the phone's")
  sessionStorage.setItem('simulation', '{}')
})

/**
 * "50%" is no valid percent-encoding, so decoding the whole query at once would throw. The
 * `redirect` decodes to "/#/a?b=1", with a "#" and a "?" of its own.
 */
const LOGIN = '#/pages/auto-login/auto-login?sign=50%&redirect=%2F%23%2Fa%3Fb%3D1'

// After the name come the hash, the history state, and the expected site, environment, language
// and emptying. The storage is emptied when the address names another environment than the stored
// "test"; an empty or absent one logs nobody out. "Test" with a capital gets the production site.
it.each([
  ['again in the phone', `${LOGIN}&APP_ENV=test&APP_LANG=en-US`, null, 'test', 'test', 'en-US', false],
  ['on another test site', `${LOGIN}&APP_ENV=test_local`, null, 'test', 'test_local', 'zh-CN', true],
  ['in production', `${LOGIN}&APP_ENV=prod`, null, 'prod', 'prod', 'zh-CN', true],
  ['with another environment', '#/a?APP_ENV=Test', null, 'prod', 'Test', 'zh-CN', true],
  ['with an empty environment', '#/a?APP_ENV=', null, 'prod', 'prod', 'zh-CN', false],
  ['with a bare route', '#/pages/index/index', null, 'prod', 'prod', 'zh-CN', false],
  ['without a route', '', null, 'test', 'test', 'en-US', false],
  ['again after a reload', '#/pages/index/index', { step: 0 }, 'test', 'test', 'en-US', false],
])('opens %s', (_, hash, state, site, env, lang, isEmptied) => {
  frame(true)
  expect(start(hash, state)).toEqual({ site, env, lang, isEmptied })
  expect(documentTexts.get('custom_logo')).toBe(isEmptied ? null : './own.ico')
  expect(phoneStorage.get('web:token')).toBe("the phone's")
  expect(webStorage.get('userRecommendOpen')).toBe(false)
  expect(sessionStorage.getItem('simulation')).toBe('{}')
})

// Even an address with `APP_ENV=prod` changes nothing here, neither the site nor the stored token.
it.each([
  ['another address than the phone gave', () => frame(false)],
  ['a frame that is not the phone’s', () => frame()],
])('stays on its site at %s', (_, surround) => {
  surround()
  for (const hash of [`${LOGIN}&APP_ENV=prod`, '#/pages/index/index']) {
    expect(start(hash)).toEqual({ site: 'test', env: 'test', lang: 'en-US', isEmptied: false })
  }
})

// Without the phone's frame, `APP_ENV` is ignored but `APP_LANG` still counts.
it.each([
  ['#/a?APP_ENV=test&APP_LANG=en-US', { site: 'prod', env: 'prod', lang: 'en-US', isEmptied: false }],
  ['#/a?APP_ENV=prod', { site: 'prod', env: 'prod', lang: 'zh-CN', isEmptied: false }],
])('lets no link choose the site or log anybody out: %s', (hash, opened) => {
  expect(start(hash)).toEqual(opened)
})

// The first start uses up what `expectReturn` has left, so the second one falls back to the
// defaults.
it('keeps the environment and the language for one return from an outside page', () => {
  expectReturn()
  expect(start('#/packageB/pay/pay_success')).toMatchObject({ env: 'test', lang: 'en-US' })
  expect(start('#/packageB/pay/pay_success')).toMatchObject({ env: 'prod', lang: 'zh-CN' })
})
