/*
 * Runs `price` over a table; the text "0" is truthy, so it shows.
 */
import { expect, it } from 'vitest'
import { price } from './filters'

it.each([
  ['12.50', '12.5'],
  [8, '8'],
  ['0', '0'],
  [0, ''],
  ['', ''],
  [undefined, ''],
  ['免费', ''],
])('shows the price %s as "%s"', (value, text) => expect(price(value)).toBe(text))
