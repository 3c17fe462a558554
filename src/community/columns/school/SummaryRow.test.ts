/*
 * Mounts the summary row of a course and looks at its text, for the price and the number of
 * lessons.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { readColumn } from '@/community/api/records/goods'
import SummaryRow from './SummaryRow.vue'

function textOf(course: object): string {
  const goods = { ...readColumn(course), store_info: '', test_nickname: '', num_q: 0, income: '12.90' }
  // `$t` gives back its key, so the tests look for keys such as `school.latestIssue` and don't
  // depend on a language.
  const global = { mocks: { $t: String } }
  return mount(SummaryRow, { props: { goods, author: '', badge: '' }, global }).text()
}

it('shows the price that everybody pays, since no mark tells it from that for members', () => {
  expect(textOf({ price: '129.00', member_price: '103.00', is_member_discount: 1 })).toContain('¥129')
})

// The second course has no `product_count`, so the line has to be missing.
it('counts the lessons only where it knows how many there are', () => {
  expect(textOf({ product_count: 5 })).toContain('school.latestIssue')
  expect(textOf({})).not.toContain('school.latestIssue')
})
