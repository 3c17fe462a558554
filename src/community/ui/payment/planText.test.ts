/*
 * Checks the text of a plan's price in money and in tokens. The plans pass through `readEvent`, so
 * they have the form in which the app reads them from a reply.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { type PricePlanItem, readEvent } from '@/community/api/records/event'
import { planText } from './planText'

setActivePinia(createPinia())

const plan = (fields: object): PricePlanItem | undefined =>
  readEvent({ price_project: { item: [{ is_cash: 1, amount: '129', member_price: '103', ...fields }] } })
    .price_project.item[0]

// The deduction turns 129 into 120. Token prices are matched only at their start, as the token's
// name follows.
it.each([
  ['money', plan({ cash_type: 1 }), {}, '¥129'],
  ['money for a member', plan({ cash_type: 1 }), { isMember: true }, '¥103'],
  ['tokens less a deduction', plan({ cash_type: 2 }), { showMaxMoney: 9 }, /^120 /],
  ['tokens for a member', plan({ cash_type: 2 }), { isMember: true }, /^103 /],
])('states a price in %s', (_, item, options, text) => {
  expect(planText(item, options)).toEqual(typeof text === 'string' ? text : expect.stringMatching(text))
})
