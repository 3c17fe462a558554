/*
 * Checks with tables of cases which login providers are offered in which browser, and which
 * accounts and nicknames are accepted.
 */
import { expect, it } from 'vitest'
import type { BrowserKind } from '@/kit/system'
import { accountType, isAccount } from '@/community/ui/login/accounts'
import { barProviders, isNickname, type LoginSet, mainProviders, type Provider } from './model'

function loginSet(on: Provider[]): LoginSet {
  // `some` compares with a plain string because names such as `mobile` aren't providers; those
  // ways therefore stay off.
  const way = (name: string) => ({ status: on.some((provider) => provider === name), is_register: true })
  return {
    mobile: way('mobile'),
    mobile_password: way('mobile_password'),
    email: way('email'),
    weixin: way('weixin'),
    qy_weixin: way('qy_weixin'),
    dingding: way('dingding'),
    apple_id: way('apple_id'),
  }
}

// In the last case nothing is left: WeChat gives way where Apple and DingTalk are both on, Apple
// gives way to either of them, and DingTalk gives way to the others outside its own browser.
it.each<[Provider[], BrowserKind, Provider[]]>([
  [['weixin'], 'plain', ['weixin']],
  [['apple_id'], 'plain', ['apple_id']],
  [['apple_id', 'weixin'], 'plain', ['weixin']],
  [['dingding'], 'plain', ['dingding']],
  [['weixin', 'apple_id', 'dingding'], 'dingtalk', ['dingding']],
  [['weixin', 'apple_id', 'dingding'], 'wechat', ['weixin']],
  [['weixin', 'apple_id', 'dingding'], 'plain', []],
])('with only %j, a %s browser gets the buttons %j', (on, browser, buttons) => {
  expect(mainProviders(loginSet(on), browser)).toEqual(buttons)
})

// WeCom's browser puts `qy_weixin` first, the others `weixin`. DingTalk never becomes the mark and
// leads the sheet.
it.each<[Provider[], BrowserKind, Provider | undefined, Provider[]]>([
  [['weixin', 'qy_weixin'], 'wecom', 'qy_weixin', ['weixin']],
  [['weixin', 'qy_weixin', 'dingding'], 'plain', 'weixin', ['dingding', 'qy_weixin']],
  [['qy_weixin'], 'wechat', 'qy_weixin', []],
  [['dingding'], 'plain', undefined, ['dingding']],
])('with %j, the bar of a %s browser shows %s and keeps %j in its sheet', (on, browser, mark, more) => {
  expect(barProviders(loginSet(on), browser)).toEqual({ mark, more })
})

// The first two numbers both have eleven digits, so the beginning decides; the third has twelve.
it.each([
  ['11800000001', true],
  ['12800000001', false],
  ['138000000012', false],
  ['Wind.Rider@Mail.example.com', true],
  ['wind@example.COM', false],
  ['wind..rider@example.com', false],
])('%s is an account: %s', (account, isValid) => {
  expect(isAccount(account, accountType(account))).toBe(isValid)
})

// With limits of 2 and 10, `  a` passes because its spaces make it three long, and the last name
// fails with eleven letters.
it.each([
  ['风', false],
  ['  a', true],
  ['12345', false],
  ['12345a', true],
  ['abcdefghijk', false],
])('"%s" is a nickname: %s', (name, isValid) => {
  expect(isNickname(name, { nickname_long_small: 2, nickname_long_big: 10 })).toBe(isValid)
})
