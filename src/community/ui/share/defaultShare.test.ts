/*
 * Checks the link and title of the default share card against a fresh store, with the page's
 * address and the member's code set by hand.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import * as system from '@/kit/system'
import { useAccount, useInit } from '@/community/store'
import { defaultShare } from './defaultShare'

// `spy` keeps the real functions and lets a test override one of them, here `ownAddress`.
vi.mock('@/kit/system', { spy: true })

const site = 'https://club.cn/cmty/'

beforeEach(() => setActivePinia(createPinia()))

it.each([
  ['', `${site}#/pages/index/index`, ''],
  ['k7Qd2Lx', `${site}#/pages/index/index`, '?code=k7Qd2Lx'],
  ['k7Qd2Lx', `${site}?from=singlemessage#/pages/index/index`, '?code=k7Qd2Lx'],
  ['k7Qd2Lx', `${site}?from=timeline#/packageA/topic/topic-detail?id=3`, '&code=k7Qd2Lx'],
])('adds the sharer %s to %s', (code, address, ending) => {
  vi.mocked(system.ownAddress).mockReturnValue(address)
  useAccount().shareCode = code
  expect(defaultShare().link).toBe(address + ending)
})

// The way back and the old code go in one run, leaving `?id=3`. `from=timeline` stays, as its
// value doesn't start with `%2F`.
it('shares a form without its way back and the code of whoever shared it before', () => {
  const form = `${site}?from=timeline#/user/webhook/index`
  vi.mocked(system.ownAddress).mockReturnValue(`${form}?from=%2Fuser%2Fwebhook%2Flist&code=x1&id=3`)
  useAccount().shareCode = 'k7Qd2Lx'
  expect(defaultShare().link).toBe(`${form}?id=3&code=k7Qd2Lx`)
})

// `shareTitle` only tests for truthiness and the string '0' is truthy, so the store has to convert
// the setting.
it.each([
  ['0', '骑行社区'],
  ['1', '骑行社区丨山野'],
])('ends the title with the name of the site when the suffix is %s', (share_suffix, title) => {
  useInit().setInitConfig({ share_title: '骑行社区', website_name: '山野', share_suffix })
  expect(defaultShare().title).toBe(title)
})
