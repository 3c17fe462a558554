/*
 * Checks the pure helpers of the goods pages on plain data: flattening a category tree, reading a
 * page's query into a product filter, and moving the sort order on by tab.
 */
import { expect, it } from 'vitest'
import type { GoodsCategory } from '@/community/api/mallGoods'
import { descendantsOf, filterOf, sortedBy, type SortTab } from './model'

it('lists a category before its children, however deep', () => {
  const node = (id: string, ...child: GoodsCategory[]) => ({
    id,
    cate_name: id,
    pic: '',
    product_count: 0,
    child,
  })
  expect(descendantsOf(node('A', node('B', node('B1')), node('C'))).map(({ id }) => id)).toEqual([
    'B',
    'B1',
    'C',
  ])
})

it.each([
  [{}, { sid: 0 }],
  [
    { title: '头盔', sid: '11' },
    { keyword: '头盔', sid: '11' },
  ],
  [
    { keyword: '链条', title: '头盔', sid: '11' },
    { keyword: '链条', sid: '11' },
  ],
  [
    { keyword: '链条', sid: '11', recommend_sell: '1' },
    { keyword: '链条', sid: 0, recommend_sell: 1 },
  ],
])('reads the query %j', (query, filter) => {
  // `toEqual` ignores undefined keys, so the empty query needs no mention of `keyword` or
  // `recommend_sell`.
  expect(filterOf(query)).toEqual(filter)
})

it('turns the price order round, and starts it anew after another tab', () => {
  // The taps fold into one filter: price gives "asc", sales empties it, and price gives "asc"
  // again.
  const orderAfter = (...tabs: SortTab[]) => tabs.reduce(sortedBy, filterOf({})).priceOrder
  expect(orderAfter('price', 'price')).toBe('desc')
  expect(orderAfter('price', 'sales', 'price')).toBe('asc')
})
