/*
 * Runs the settlement through quoting, ordering and paying, with requests, cashier and viewer
 * mocked. A test loads the quote first, since `confirmOrder` returns without doing anything while
 * there is none. What was passed to the mocks then shows which coupon was asked for and where the
 * buyer was led.
 */
import { expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { records } from '@/kit/fields'
import { createColumnOrder, quoteColumnOrder } from '@/community/api/columnOrders'
import { orderLineFields, readColumnOrder } from '@/community/api/records/column'
import { openCashier } from '@/community/cashier'
import { viewerId } from '@/community/ui/viewer'
import './texts'
import { useSettlement } from './useSettlement'

/**
 * One object for the whole file, so that a test can hide the page while an order is under way.
 */
const page = { query: {}, isVisible: true }

vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  usePage: () => page,
  // The wait for the page ends at once, so `confirmOrder` runs to its end even when the page is
  // hidden.
  useUntilVisible: () => async () => {},
}))
vi.mock('@/kit/feedback')
vi.mock('@/community/api/columnOrders')
vi.mock('@/community/cashier')
vi.mock('@/community/ui/viewer')

it('still has the coupon after a lapsed login, but not for another member', async () => {
  const quotedFor = async (uid: string) => {
    vi.mocked(viewerId).mockReturnValue(uid)
    // The viewer has to be set before this call, which builds the coupon's key from `viewerId()`.
    const settlement = useSettlement('3', '0')
    await settlement.quote.reload()
    return { settlement, couponId: vi.mocked(quoteColumnOrder).mock.lastCall?.[0].couponId }
  }
  const { settlement } = await quotedFor('7')
  await settlement.checkCoupon('104')
  expect((await quotedFor('7')).couponId).toBe('104')
  expect((await quotedFor('8')).couponId).toBe('')
})

it('tells whoever has gone back meanwhile that the order was placed', async () => {
  vi.mocked(quoteColumnOrder).mockResolvedValue({
    ...{ cartInfo: [], isGroup: false, couponList: [], couponId: '104' },
    ...{ priceAll: '99', totalPrice: '94', pay_integral: 0, integral_name: '' },
  })
  // The page is still visible when the order is sent and hidden by the time the answer is there.
  // The 94 to pay equals the quoted 94, so the buyer isn't sent to the order's detail page, and a
  // single message remains.
  vi.mocked(createColumnOrder).mockImplementation(async () => {
    page.isVisible = false
    return readColumnOrder({ order_id: 'Z1', pay_price: '94' })
  })
  const { quote, confirmOrder } = useSettlement('3', '0')
  await quote.reload()
  await confirmOrder()
  expect(toast).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('订单已提交'))
})

it('pays for the course at once when the answer holds only the order number', async () => {
  vi.mocked(quoteColumnOrder).mockResolvedValue({
    cartInfo: records(orderLineFields)([{ productInfo: { store_name: '山路课' } }]),
    ...{ isGroup: false, couponList: [], couponId: '' },
    ...{ priceAll: '99', totalPrice: '99', pay_integral: 0, integral_name: '' },
  })
  // Without a `pay_price` there is nothing to compare with the quoted 99, so the way leads to the
  // cashier. The course's name comes from the quote.
  vi.mocked(createColumnOrder).mockResolvedValue(readColumnOrder({ order_id: 'Z2' }))
  const { quote, confirmOrder } = useSettlement('3', '0')
  await quote.reload()
  await confirmOrder()
  const order = { orderId: 'Z2', productId: '3', storeName: '山路课' }
  expect(openCashier).toHaveBeenLastCalledWith(expect.objectContaining(order), { replacing: true })
})
