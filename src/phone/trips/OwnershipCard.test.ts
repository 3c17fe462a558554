/*
 * Mounts the card without and with figures, hands it a failure afterwards, and expects one toast
 * in the first case and none in the second.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { texts } from '@/kit/text'
import OwnershipCard from './OwnershipCard.vue'

vi.mock('@/kit/feedback', () => ({ toast: vi.fn() }))

it.each([
  ['says why it has no figures', undefined, 1],
  ['leaves the failure of a reload to the record', { bindDays: 421, totalMileage: 7021 }, 0],
])('%s', async (_, ownership, toasts) => {
  const card = mount(OwnershipCard, { props: { ownership }, global: { plugins: [texts] } })
  await card.setProps({ failure: '系统繁忙' })
  expect(toast).toHaveBeenCalledTimes(toasts)
  // Both rows share this mock, so the toast of the first would count in the second.
  vi.mocked(toast).mockClear()
})
