/*
 * Checks that `seeCode` loads the order again when the one at hand has no code.
 */
import { expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { type PointsOrder, pointsOrderDetail } from '@/community/api/pointsOrders'
import { useOrderActions } from './useOrderActions'
import '../texts'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/pointsOrders')

it('shows a code that was issued after its order was loaded, and says when there is none yet', async () => {
  const order = (shop_code: string) => ({ order_id: 'J1', shop_code }) as PointsOrder
  const { code, run } = useOrderActions(() => {})

  // Each run uses up one answer: the first still lacks a code, so a toast appears and `code` stays
  // hidden, and the second brings 'LF12'.
  vi.mocked(pointsOrderDetail).mockResolvedValueOnce(order('')).mockResolvedValueOnce(order('LF12'))
  await run('seeCode', order(''))
  expect(code.isShown).toBe(false)
  expect(toast).toHaveBeenCalledWith(expect.stringMatching('还没有发放'))
  await run('seeCode', order(''))
  expect(code).toMatchObject({ isShown: true, codeText: 'LF12' })
})
