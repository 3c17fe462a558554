/*
 * Checks the price texts and the card's picked state, with memberships turned on before each test
 * because member prices and marks depend on that setting.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { useInit } from '@/community/store'
import '../texts'
import AgrGoods from './AgrGoods.vue'
import { type GoodsItem, memberMark, memberPriceOf, priceOf } from './goods'

beforeEach(() => {
  setActivePinia(createPinia())
  useInit().setInitConfig({ membership_is_open: 1 })
})

// Whole amounts lose their decimals and others get two: '699.00' becomes 699, 39.9 becomes 39.90.
// With `is_member_discount: 0` there is no member mark, so `priceOf` passes over 629 and shows
// 699.
it.each<[string, Partial<GoodsItem>, string]>([
  ['plain', { price: '699.00' }, '699'],
  ['given away', { price: 39.9, is_free: 1, free_show: 1 }, '免费'],
  ['free, but not shown so', { price: 39.9, is_free: 1, free_show: 0 }, '39.90'],
  ['cheaper for members', { price: 699, member_price: '629.50', is_member_discount: 1 }, '629.50'],
  ['a member price that is off', { price: 699, member_price: 629, is_member_discount: 0 }, '699'],
  ['nothing to pay', { price: 0 }, '0'],
])('shows the price of a course: %s', (_, item, shown) => {
  expect(priceOf({ id: 1, ...item }, 'knowledge')).toBe(shown)
})

it('shows what everybody pays where the site sells no memberships', () => {
  useInit().setInitConfig({ membership_is_open: 0 })
  const item = { id: 1, price: 699, member_price: 629, is_member_discount: 1 }
  expect([priceOf(item, 'knowledge'), memberPriceOf(item), memberMark(item)]).toEqual(['699', '', ''])
})

it('shows goods as picked only once their list has taken them', async () => {
  const card = mount(AgrGoods, { props: { item: { id: 1 }, share: true } })
  await card.trigger('click')
  // The card only asks for the change through `cb`. No parent hands a new item back here, so
  // `aria-pressed` stays false.
  expect(card.emitted('cb')).toEqual([[{ id: 1, is_selected: true }]])
  expect(card.attributes('aria-pressed')).toBe('false')
})
