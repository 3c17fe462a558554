import { expect, it, vi } from 'vitest'
import { quoteColumnOrder } from '@/community/api/columnOrders'
import { viewerId } from '@/community/ui/viewer'
import { useSettlement } from './useSettlement'

const query = {}

vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  usePage: () => ({ query }),
  useUntilVisible: vi.fn(),
}))
vi.mock('@/community/api/columnOrders')
vi.mock('@/community/cashier')
vi.mock('@/community/ui/viewer')

it('still has the coupon after a lapsed login, but not for another member', async () => {
  const quotedFor = async (uid: string) => {
    vi.mocked(viewerId).mockReturnValue(uid)
    const settlement = useSettlement('3', '0')
    await settlement.quote.reload()
    return { settlement, couponId: vi.mocked(quoteColumnOrder).mock.lastCall?.[0].couponId }
  }
  const { settlement } = await quotedFor('7')
  await settlement.checkCoupon('104')
  expect((await quotedFor('7')).couponId).toBe('104')
  expect((await quotedFor('8')).couponId).toBe('')
})
