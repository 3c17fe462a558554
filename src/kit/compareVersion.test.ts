/*
 * Checks that versions are compared part by part as numbers, with missing parts as 0.
 */
import { expect, it } from 'vitest'
import { compareVersion } from './compareVersion'

// The x in 1.x parses to NaN, which counts as no difference.
it.each([
  ['1.10', '1.9', 1],
  ['2.0', '2', 0],
  ['1.2.0.1', '1.2', 1],
  ['1.2', '1.10', -1],
  ['1.x', '1.2', 0],
] as const)('compares version %s with %s', (first, second, order) =>
  expect(compareVersion(first, second)).toBe(order),
)
