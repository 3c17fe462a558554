/*
 * Checks what buying does when the back-end refuses a free subscription.
 */
import { expect, it, vi } from 'vitest'
import { subscribeFreeColumn } from '@/community/api/columns'
import { readColumnGoods } from '@/community/api/records/column'
import { usePurchase } from './usePurchase'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  usePage: () => ({ query: {} }),
}))
vi.mock('@/community/api/columns')
vi.mock('@/community/ui/login/session', () => ({ judgeLoginRedirect: () => true }))

it('loads goods anew that are no longer free', async () => {
  vi.mocked(subscribeFreeColumn).mockRejectedValue({ code: 400, message: '该课程需要购买' })
  const reload = vi.fn()
  // `is_free` leads past the settlement to the subscription, which is refused. One call of
  // `reload` also shows that the one at the end of `buyClick` isn't reached after a refusal.
  await usePurchase(() => readColumnGoods({ id: 3, is_free: 1 }), reload).buyClick()
  expect(reload).toHaveBeenCalledOnce()
})
