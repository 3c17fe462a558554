/*
 * Runs `useReceiveCoupon` against a mocked `receive` and `reload`, with toasts mocked and the
 * login check passing, and judges it by the calls that get through.
 */
import { expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { record } from '@/kit/fields'
import { couponFields, mallCoupons } from '@/community/api/coupons'
import { useReceiveCoupon } from './receiveCoupon'

vi.mock('@/kit/feedback')
// `receive` returns before any request when this check is false, so it has to pass here.
vi.mock('../../login/session', () => ({ judgeLoginRedirect: () => true }))

it('receives a second coupon while the first is on its way, and none twice', async () => {
  const receive = vi.fn(() => Promise.resolve(''))
  const reload = vi.fn()
  const getCoupon = useReceiveCoupon({ ...mallCoupons, receive }, reload)
  const coupons = ['1', '2'].map((id) => reactive(record(couponFields)({ id })))

  // The four calls start together in the order 1, 2, 1, 2. The last two find their own id still
  // pending and are dropped.
  await Promise.all([...coupons, ...coupons].map(getCoupon))
  expect(coupons.every(({ is_use }) => is_use)).toBe(true)
  expect(receive.mock.calls).toEqual([['1'], ['2']])
  // An answer from before would offer them again.
  expect(reload).toHaveBeenCalledTimes(2)
})

it('loads the offers again when one has run out meanwhile, but not for a lost request', async () => {
  const reload = vi.fn()
  // The first rejection is marked as unanswered and the second isn't, so just the second reaches
  // `reload` in `onFailure`.
  const receive = vi
    .fn<() => Promise<string>>()
    .mockRejectedValueOnce(Object.assign(new Error(), { isUnanswered: true }))
    .mockRejectedValueOnce(new Error('优惠券已领完'))
  const getCoupon = useReceiveCoupon({ ...mallCoupons, receive }, reload)
  const coupon = record(couponFields)({ id: '1' })

  await getCoupon(coupon)
  expect(reload).not.toHaveBeenCalled()
  await getCoupon(coupon)
  expect(reload).toHaveBeenCalledOnce()
})
