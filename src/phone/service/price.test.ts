/*
 * Covers digit grouping, the default decimals for whole and broken amounts, forced decimals and an
 * unknown amount.
 */
import { expect, it } from 'vitest'
import { formatPrice } from './price'

it.each([
  [32_800, undefined, '32,800'],
  [99.5, undefined, '99.50'],
  [99, 2, '99.00'],
  [undefined, undefined, '--'],
])('shows the price %s with %s decimals as %s', (yuan, decimals, text) => {
  expect(formatPrice(yuan, decimals)).toBe(text)
})
