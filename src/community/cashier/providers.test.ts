/*
 * Checks that `payThroughProvider` asks again whether the member is still there after loading what
 * a provider needs, and stops if not.
 */
import { expect, it, vi } from 'vitest'
import { weChatPayment } from '@/community/ui/browsers/weixin'
import { submitAlipayForm } from './alipayForm'
import { payThroughProvider } from './providers'

vi.mock('@/community/ui/browsers/weixin')
vi.mock('./alipayForm')
// Unpaid, so that the flow gets past its first check.
vi.mock('./payments', () => ({ isPaid: async () => false }))

it.each(['wechat', 'alipay'] as const)(
  'brings up no payment by %s once the member has left',
  async (channel) => {
    let isWanted = true
    // Leaves during the load, after the first `isWanted` check has passed.
    async function leave<Bill>(bill: Bill): Promise<Bill> {
      isWanted = false
      return bill
    }
    const outcome = await payThroughProvider(channel, {
      orderId: 'T1',
      // Without `leaveForWeChat` in the bill, WeChat takes the path through its own bridge in
      // whatever browser.
      weChatConfig: () => leave({}),
      alipayForm: () => leave('<form></form>'),
      isWanted: () => isWanted,
    })
    expect(outcome).toBeUndefined()
    expect(weChatPayment).not.toHaveBeenCalled()
    expect(submitAlipayForm).not.toHaveBeenCalled()
  },
)
