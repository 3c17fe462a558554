/*
 * Checks how taps on the sort tabs change the order.
 */
import { expect, it } from 'vitest'
import { orderAfter, type SearchOrder } from './sorting'

it('turns only the price round, and keeps the order for the kind tab', () => {
  let order: SearchOrder = ''
  // Every tap starts from the order that the last one left. Tab 3 has no order of its own and
  // keeps "sales desc".
  const orders = [1, 1, 1, 2, 2, 3, 0].map((tab) => (order = orderAfter(tab, order)))
  expect(orders).toEqual([
    'price desc',
    'price asc',
    'price desc',
    'sales desc',
    'sales desc',
    'sales desc',
    '',
  ])
})
