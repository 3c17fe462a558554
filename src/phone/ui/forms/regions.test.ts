/*
 * Checks the search for a region by name and the choice of a starting region from stored ids, on a
 * small tree.
 */
import { expect, it } from 'vitest'
import { growTree } from '@/kit/views/tree'
import { findByName, lastWithin } from './regions'

const list = (regions: Record<string, string>) =>
  Object.entries(regions).map(([value, text]) => ({ value, text }))
/**
 * '宁波市' is both a city and a district here, to show that the city wins.
 */
const lists = [
  list({ 330000: '浙江省', 500000: '重庆市' }),
  list({ 330100: '杭州市', 330200: '宁波市', 500100: '市辖区' }),
  list({ 330106: '西湖区', 330108: '宁波市', 500103: '渝中区' }),
]
const whole = growTree(lists)
const cities = growTree(lists.slice(0, 2))

it.each([
  ['杭州市', whole, '330100'],
  ['a city before a district', whole, '330200', '宁波市'],
  ['渝中区', whole, '500103'],
  ['a province’s first city', cities, '500100', '重庆市'],
  ['no province where districts are wanted', whole, '', '重庆市'],
  ['nothing', cities, '', '火星'],
])('finds %s', (what, tree, id, name = what) => {
  expect(findByName(tree, name)).toBe(id)
})

// In the second row 500100 lies under 500000, not 330000, so its path breaks at the first step and
// only the province is left.
it.each([
  [['330000', '330100', '330108'], '330108'],
  [['330000', '500100', '500103'], '330000'],
  [['990000'], ''],
  [[], ''],
])('starts for %s on "%s"', (ids, start) => {
  expect(lastWithin(whole, ids)).toBe(start)
})
