/*
 * Checks which channels the cashier offers, and in what order, first by the order's scene and
 * currency and then by the site's configuration and the browser.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { simulation } from '@/kit/devices/simulation'
import { useInit } from '@/community/store'
import { PAYMENT_TYPE_LIST } from './paymentPlugin'

const types = (...order: Parameters<typeof PAYMENT_TYPE_LIST>) =>
  PAYMENT_TYPE_LIST(...order).map(({ type }) => type)

beforeEach(() => {
  setActivePinia(createPinia())
  simulation.browser = ''
})

// Scene 5 is decided before the currency, so kind 2 still gets WeChat and Alipay there. In scene 4
// the currency comes first, and kind 2 leaves only the token.
it.each([
  [undefined, 1, ['wechat', 'alipay', 'yue', 'virtual']],
  [2, 1, ['wechat', 'alipay', 'virtual']],
  [3, 1, ['virtual']],
  [4, 1, ['wechat', 'alipay', 'yue']],
  [4, 2, ['virtual']],
  [5, 2, ['wechat', 'alipay']],
])('offers for scene %s and kind %d: %j', (scene, kind, offered) => {
  expect(types(scene, kind)).toEqual(offered)
})

it('offers nothing that the site has switched off, and no Alipay inside WeChat', () => {
  const user_pay = [
    { bus: 'pay_weixin_appid', status: 0 },
    { bus: 'alipay_app_id', status: '0' },
  ]
  useInit().setInitConfig({ user_pay, wallet_balance_pay: '0' })
  expect(types()).toEqual(['alipay', 'virtual'])
  simulation.browser = 'wechat'
  expect(types()).toEqual(['virtual'])
  // Scene 5 allows two channels: WeChat is switched off here, and Alipay drops out inside WeChat.
  expect(types(5)).toEqual([])
})
