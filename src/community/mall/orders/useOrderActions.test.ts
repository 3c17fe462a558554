/*
 * Checks how order changes cope with a bad network. The API and the feedback are mocked, so a case
 * consists of an answer to the change, an answer to the later lookup, and the toast or loading
 * sign that results.
 */
import { expect, it, vi } from 'vitest'
import { confirm, showLoading, toast } from '@/kit/feedback'
import { cancelOrder, getOrder, receiveOrder, removeOrder } from '@/community/api/mallOrders'
import { OrderStage, readMallOrder } from '@/community/api/records/order'
import { Refused } from '@/community/core/http'
import type { OrderAction } from './model'
import { useOrderActions } from './useOrderActions'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/mallOrders')

/**
 * Leaves open whether the order was changed, which is why the lookup has to decide.
 */
const lost = { code: 0, message: '网络繁忙', isUnanswered: true }
/**
 * A refusal arrives with status 200 and carries its code in the body. For a removal it proves that
 * the order is gone.
 */
const gone = new Refused({
  statusCode: 200,
  data: { code: 400, msg: 'error', data: '订单不存在' },
  header: {},
  config: { url: '' },
})
const at = (_type: number) => Promise.resolve(readMallOrder({ order_id: 'M1', _status: { _type } }))

it.each<[OrderAction, string, () => ReturnType<typeof getOrder>, boolean]>([
  ['receive', 'is received', () => at(OrderStage.received), true],
  ['receive', 'is still on its way', () => at(OrderStage.shipped), false],
  ['cancel', 'is cancelled', () => at(OrderStage.cancelled), true],
  ['cancel', 'was paid meanwhile', () => at(OrderStage.unshipped), false],
  ['remove', 'is gone', () => Promise.reject(gone), true],
  ['remove', "can't be looked up", () => Promise.reject(lost), false],
])('after a lost answer to "%s", looks whether the order %s', async (action, _, lookUp, isDone) => {
  vi.mocked(confirm).mockResolvedValue(true)
  vi.mocked(toast).mockClear()
  for (const send of [receiveOrder, cancelOrder, removeOrder]) vi.mocked(send).mockRejectedValue(lost)
  vi.mocked(getOrder).mockImplementation(lookUp)

  // The order starts out as shipped in each case, so the outcome depends on the lookup alone.
  await useOrderActions(() => {})(action, await at(OrderStage.shipped))
  expect(toast).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining(isDone ? { icon: 'success' } : { text: lost.message }),
  )
})

it('shows on a slow network that the order is being changed', async () => {
  vi.useFakeTimers()
  vi.mocked(confirm).mockResolvedValue(true)
  // Never settles, which keeps the change pending for as long as the clock is moved.
  vi.mocked(cancelOrder).mockReturnValue(new Promise(() => {}))
  void useOrderActions(() => {})('cancel', await at(OrderStage.unpaid))
  // The async variant lets promises run between timers; the confirmation has to resolve before the
  // waiting begins.
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  expect(showLoading).toHaveBeenCalledOnce()
})
