/*
 * Places orders whose first response is lost, to check that the buyer neither orders nor pays
 * twice. The key sent with an order links the attempts: the checkout looks up an order by it
 * before sending, and then shows that order, sends the same key again or takes a new one. Each
 * call of `openCheckout` acts as a new visit with the same purchase.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { webStorage } from '@/kit/storage'
import { mallAddresses, readAddress } from '@/community/api/addresses'
import { createMallOrder, findOrderByKey, quoteOrder } from '@/community/api/mallOrders'
import { OrderStage, readMallOrder, readOrderQuote } from '@/community/api/records/order'
import { isResolve } from '@/community/core/launched'
import { replace } from '@/community/core/routes'
import { payOrder } from '../orders/payOrder'
import './texts'
import { useCheckout } from './useCheckout'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages', () => ({
  onBackRequest() {},
  usePage: () => page,
  useUntilVisible: () => async () => {},
}))
vi.mock('@/community/api/mallOrders')
vi.mock('@/community/core/routes', () => ({ replace: vi.fn() }))
vi.mock('@/community/ui/viewer', () => ({ viewerId: () => '7' }))
vi.mock('../cartCount', () => ({ refreshCartCount() {} }))
vi.mock('../orders/payOrder', () => ({ payOrder: vi.fn() }))

/**
 * The mocked `usePage` hands out this one object, so a test can hide the page while a request is
 * under way.
 */
const page = { isVisible: true }
const address = readAddress({ id: 1 })

beforeEach(() => {
  page.isVisible = true
  vi.resetAllMocks()
  // The tests share one purchase, so an order key left in the storage would be taken up by the
  // next test.
  webStorage.clear()
  isResolve()
  vi.spyOn(mallAddresses, 'list').mockResolvedValue([address])
  vi.mocked(quoteOrder).mockResolvedValue(readOrderQuote({ pay_price: '289.00' }))
  // The first order gets no response; later ones succeed as S2.
  vi.mocked(createMallOrder).mockRejectedValueOnce({ code: 0, message: 'timeout' }).mockResolvedValue('S2')
})

async function openCheckout() {
  const checkout = useCheckout({ productId: '1012', num: 1 })
  // Without an address and a loaded quote, `confirmOrder` returns before it sends anything.
  checkout.setAddress(address)
  await checkout.quote.reload()
  return checkout
}

const findOrderAt = (_type: number) =>
  vi.mocked(findOrderByKey).mockResolvedValue(readMallOrder({ order_id: 'S1', _status: { _type } }))
const sentKeys = () => new Set(vi.mocked(createMallOrder).mock.calls.map(([{ key }]) => key))

it('shows the order that a lost response hid, instead of ordering or paying again', async () => {
  const { confirmOrder } = await openCheckout()
  await confirmOrder()
  // The order turns up only now, so the second confirmation finds it by the key that this page has
  // sent.
  findOrderAt(OrderStage.unpaid)
  await confirmOrder()

  expect(createMallOrder).toHaveBeenCalledOnce()
  expect(payOrder).not.toHaveBeenCalled()
  expect(replace).toHaveBeenCalledWith('/packageB/order/detail', { query: { id: 'S1' } })
})

it.each([
  ['the same key while the order may still arrive', undefined, 1],
  ['a new key once that order has been paid', OrderStage.unshipped, 2],
])('a later visit orders with %s', async (_, stage, keyCount) => {
  await (await openCheckout()).confirmOrder()
  if (stage) findOrderAt(stage)
  // The new visit has sent nothing itself and starts from the stored key. It keeps that key if no
  // order is found, but drops it if the order is past unpaid, because this is then a new purchase.
  await (await openCheckout()).confirmOrder()

  expect(sentKeys().size).toBe(keyCount)
  expect(payOrder).toHaveBeenCalledOnce()
})

it('tells whoever has gone back meanwhile that the order was placed', async () => {
  vi.mocked(createMallOrder)
    .mockReset()
    .mockImplementation(async () => {
      // The buyer leaves while the order is being sent, so the page is hidden when the answer
      // comes.
      page.isVisible = false
      return 'S1'
    })
  await (await openCheckout()).confirmOrder()
  expect(toast).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('订单已提交'))
})
