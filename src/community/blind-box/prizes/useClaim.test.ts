/*
 * Checks what useClaim does when sending a claim fails. Each case sets the status the back-end
 * reports for the order and whether the failed claim went unanswered. Only an unanswered claim
 * whose order turns out to be claimed may end on the order page.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { http } from '@/community/core/http'
import { replace } from '@/community/core/routes'
import { OrderStatus } from '../model'
import { BOXES } from './games'
import { useClaim } from './useClaim'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  usePage: () => ({ isVisible: true }),
  useUntilVisible: () => () => Promise.resolve(),
}))
vi.mock('@/community/core/routes')
// An empty module is enough: the model reads PayChannelScope only inside cashierOrderOf, which no
// case calls.
vi.mock('@/community/cashier', () => ({}))

beforeEach(() => void vi.clearAllMocks())

// Status 3 counts as claimed, 4 does not. The last two columns are isUnanswered and showsOrder.
it.each([
  ['a claim that counted though its answer was lost', OrderStatus.toShip, true, true],
  ['a claim that got lost itself', OrderStatus.toClaim, true, false],
  // The order has another receiver than the one just chosen.
  ['the refusal of a prize that was claimed elsewhere', OrderStatus.toShip, false, false],
])('after %s', async (_, order_status, isUnanswered, showsOrder) => {
  const data = { code: 200, msg: 'ok', data: { order_status } }
  vi.spyOn(http, 'post').mockResolvedValue({ statusCode: 200, data, header: {}, config: { url: '' } })

  const claim = useClaim(BOXES, 'X1')(() => Promise.reject({ code: 0, message: '', isUnanswered }))
  const [outcome] = await Promise.allSettled([claim])

  expect(outcome.status).toBe(showsOrder ? 'fulfilled' : 'rejected')
  expect(replace).toHaveBeenCalledTimes(Number(showsOrder))
  // It may have another receiver than the one chosen since.
  expect(toast).toHaveBeenCalledTimes(Number(showsOrder))
})
