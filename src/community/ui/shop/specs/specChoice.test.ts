/*
 * Drives `useSpecChoice` by taps, plans, quantities and a kept text, and checks what it derives
 * from them: the matching variant, the figures shown, the values on offer and whether the buyer
 * can confirm. Most cases share the helmet below and build a fresh choice through `choose`, so no
 * taps carry over.
 */
import { expect, it } from 'vitest'
import { ref } from 'vue'
import { readAll } from '@/kit/fields'
import { specFields } from '@/community/api/records/product'
import { useSpecChoice } from './specChoice'

/**
 * Of the four combinations, red,M is sold out and red,L has no entry. The two black ones differ in
 * stock and in their number of plans.
 */
const helmet = readAll(specFields, {
  image: 'helmet.png',
  price: '699.00',
  stock: 13,
  cart_limit: 5,
  skuList: [
    { attr_name: 'colour', attr_value: ['black', 'red'] },
    { attr_name: 'size', attr_value: ['M', 'L'] },
  ],
  skus: [
    { suk: 'black,M', price: '699.00', stock: 10, price_project: { item: [{}, {}] } },
    { suk: 'black,L', price: '719.00', stock: 3, price_project: { item: [{}] } },
    { suk: 'red,M', price: '729.00', stock: 0, image: 'red.png' },
  ],
})

function choose(...taps: [value: string, group: number][]) {
  const choice = useSpecChoice(() => helmet)
  for (const tap of taps) choice.selectSpec(...tap)
  return choice
}

// The columns are the taps, `canConfirm`, and the price and picture shown. A sold-out variant
// still shows its own 729.00 and red.png, while a choice without a matching variant falls back to
// the product's 699.00.
it.each<[string, [string, number][], boolean, string, string]>([
  ['half a choice', [['black', 0]], false, '699.00', 'helmet.png'],
  [
    'a choice in any order',
    [
      ['L', 1],
      ['black', 0],
    ],
    true,
    '719.00',
    'helmet.png',
  ],
  [
    'a value tapped twice',
    [
      ['L', 1],
      ['black', 0],
      ['L', 1],
    ],
    false,
    '699.00',
    'helmet.png',
  ],
  [
    'a sold-out choice',
    [
      ['red', 0],
      ['M', 1],
    ],
    false,
    '729.00',
    'red.png',
  ],
  [
    "a combination that isn't made",
    [
      ['red', 0],
      ['L', 1],
    ],
    false,
    '699.00',
    'helmet.png',
  ],
])('shows %s', (_, taps, canConfirm, price, image) => {
  expect(choose(...taps)).toMatchObject({ canConfirm, shown: { price, image } })
})

it('marks what is in stock beside the other chosen values', () => {
  // For the colours M counts, which leaves black, as red,M has no stock. For the sizes their own
  // choice is ignored and no colour is set, so both stay.
  expect(choose(['M', 1]).available).toEqual([new Set(['black']), new Set(['M', 'L'])])
})

it('offers what the shop keeps no count of', () => {
  // M has an entry without a stock figure, which counts as one left. L has no entry, so it isn't
  // available.
  const gloves = readAll(specFields, {
    skuList: [{ attr_name: 'size', attr_value: ['M', 'L'] }],
    skus: [{ suk: 'M' }],
  })
  const choice = useSpecChoice(() => gloves)
  choice.selectSpec('M', 0)
  expect(choice).toMatchObject({ available: [new Set(['M'])], canConfirm: true })
})

it('keeps the quantity within the limit and the stock of what is chosen', () => {
  const choice = choose(['black', 0], ['M', 1])
  choice.numberChange(9)
  expect(choice.buyNumber).toBe(5)
  // The wish for 9 is kept and only capped on reading: min(10, 5) gives 5 for M, min(3, 5) gives 3
  // for L.
  choice.selectSpec('L', 1)
  expect(choice.buyNumber).toBe(3)
})

it('takes the first price plan where the chosen one is missing', () => {
  const choice = choose(['black', 0], ['M', 1])
  choice.selectPlan(1)
  expect(choice.planIndex).toBe(1)
  // black,L has a single plan, so index 1 finds nothing and 0 is used.
  choice.selectSpec('L', 1)
  expect(choice.planIndex).toBe(0)
})

it.each([
  [-5, 1],
  [2.5, 2],
])('takes over a link’s variant, and of its quantity %d what can be bought', (count, buyNumber) => {
  const kept = ref(JSON.stringify({ values: ['black', 'M'], count }))
  expect(useSpecChoice(() => helmet, kept)).toMatchObject({ suk: 'black,M', buyNumber })
})
