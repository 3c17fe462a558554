/*
 * Parts compare as numbers, so 5.1.10 is newer than 5.1.9, and equal versions give -1.
 */
import { expect, it } from 'vitest'
import { compareVersion } from './compareVersion'

it.each([
  ['2.0', '1.9.9', 1],
  ['5.1.10', '5.2.1', -1],
  ['5.1.10', '5.1.9', 1],
  ['5.1.2', '5.1.2', -1],
  ['2', '2.0.1', -1],
  ['2.0.1', '2', 1],
])('%s beside %s is %d', (first, second, answer) => {
  expect(compareVersion(first, second)).toBe(answer)
})
