/*
 * Checks that the WeChat functions send no request in other browsers, and that a payment settles
 * according to the bridge's answer.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { simulation } from '@/kit/devices/simulation'
import { Cancelled } from '@/kit/failure'
import '@/community/core/texts'
import { configWeixin, defaultWeixinShare, weChatPayment } from './weixin'

beforeEach(() => {
  setActivePinia(createPinia())
  simulation.browser = ''
})

it('leaves other browsers alone', async () => {
  const request = vi.spyOn(globalThis, 'fetch')
  expect(await configWeixin()).toBeUndefined()
  await defaultWeixinShare()
  expect(request).not.toHaveBeenCalled()
})

it.each([
  ['ok', undefined],
  ['cancel', expect.any(Cancelled)],
  ['fail', expect.objectContaining({ message: '支付失败' })],
])('ends a payment as WeChat does: %s', async (outcome, reason) => {
  // Starts before the bridge exists, so the payment has to wait for the event. Catching the reason
  // turns it into a value, which lets one comparison serve success, with undefined, and both
  // failures.
  const paid = weChatPayment({ package: 'prepay_id=7' }).catch((reason: unknown) => reason)
  // WeChat injects its bridge some time after the page has loaded.
  window.WeixinJSBridge = { invoke: (operation, _, answer) => answer({ err_msg: `${operation}:${outcome}` }) }
  document.dispatchEvent(new Event('WeixinJSBridgeReady'))
  expect(await paid).toEqual(reason)
  // Lets the next case start without a bridge again.
  delete window.WeixinJSBridge
})
