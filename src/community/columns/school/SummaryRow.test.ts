import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { readColumn } from '@/community/api/records/goods'
import SummaryRow from './SummaryRow.vue'

it('shows the price that everybody pays, since no mark tells it from that for members', () => {
  const course = readColumn({ price: '129.00', member_price: '103.00', is_member_discount: 1 })
  const goods = { ...course, store_info: '', test_nickname: '', num_q: 5, income: '12.90' }
  const row = mount(SummaryRow, {
    props: { goods, author: '', badge: '' },
    global: { mocks: { $t: String } },
  })
  expect(row.text()).toContain('¥129')
})
