/*
 * Checks that `isDeduction` follows the latest loaded form, and not just what the member once
 * chose.
 */
import { expect, it, vi } from 'vitest'
import { getEnrollForm } from '@/community/api/events'
import { readEvent } from '@/community/api/records/event'
import { useSignUp } from './useSignUp'

vi.mock('@/community/api/events')
vi.mock('@/community/cashier')
vi.mock('@/community/ui/login/memberPage')
vi.mock('@/community/ui/viewer', () => ({ viewerId: () => '7' }))

const offer = (is_allow: boolean, price_type = 1) => ({
  event: readEvent({ id: 32, price_type }),
  formList: [],
  deduction: {
    score_name: '积分',
    is_allow,
    can_integral: '200',
    can_money: 20,
    deduction_ratio: '10',
    max_money: '20',
    hint_text: '',
  },
})

// In the second case `is_allow` is still true, so the price type alone has to turn the deduction
// off.
it.each([
  ['the points are spent', offer(false)],
  ['the activity is free', offer(true, 0)],
])('drops a kept deduction once %s', async (_, latest) => {
  const { form, isDeduction } = useSignUp('32', () => undefined)
  vi.mocked(getEnrollForm).mockResolvedValueOnce(offer(true))
  await form.reload()
  isDeduction.value = true
  expect(isDeduction.value).toBe(true)

  // The draft still holds the member's choice here; what differs is the reloaded form.
  vi.mocked(getEnrollForm).mockResolvedValueOnce(latest)
  await form.reload()
  expect(isDeduction.value).toBe(false)
})
