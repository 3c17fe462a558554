/*
 * Mounts the price block for a product with a member discount and expects the same two amounts
 * whether price plans are on or off.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { readAll } from '@/kit/fields'
import { specFields } from '@/community/api/records/product'
import { useInit } from '@/community/store'
import PriceBlock from './PriceBlock.vue'

it.each(['0', '1'])('shows the price once, with price plans switched to %s', (group_payment_is_open) => {
  setActivePinia(createPinia())
  useInit().setInitConfig({ membership_is_open: 1, group_payment_is_open })
  // The only plan repeats the product's own prices, so showing both would print each amount twice.
  const product = readAll(specFields, {
    price: '459.00',
    member_price: '413.10',
    is_member_discount: 1,
    price_project: { item: [{ is_cash: 1, amount: '459.00', member_price: '413.10' }] },
  })
  const block = mount(PriceBlock, { props: { product }, global: { mocks: { $t: () => '' } } })
  // With `$t` mocked as empty and white space dropped, just the amounts remain.
  expect(block.text().replace(/\s/g, '')).toBe('¥459¥413.10')
})
