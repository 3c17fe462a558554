/*
 * Checks which lengths `cssLength` gives px, passes through, converts from `rpx` or drops.
 */
import { expect, it } from 'vitest'
import { cssLength } from './length'

it.each([
  ['24', '24px'],
  [150, '150px'],
  ['100%', '100%'],
  ['16rpx 8rpx 0 0', 'calc(16 * var(--rpx)) calc(8 * var(--rpx)) 0 0'],
  ['', undefined],
])('reads the length %s', (length, css) => {
  expect(cssLength(length)).toBe(css)
})
