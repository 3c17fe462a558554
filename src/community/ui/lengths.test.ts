/*
 * Checks the CSS made from lengths: a bare 24 doubles to 48 rpx, while an empty string gives
 * undefined.
 */
import { expect, it } from 'vitest'
import { cssLength } from './lengths'

it.each([
  ['24', undefined, 'calc(48 * var(--rpx))'],
  [150, 'px', '150px'],
  ['100%', undefined, '100%'],
  ['16rpx 8rpx 0 0', undefined, 'calc(16 * var(--rpx)) calc(8 * var(--rpx)) 0 0'],
  ['', undefined, undefined],
])('reads the length %s', (length, unit, css) => {
  expect(cssLength(length, unit)).toBe(css)
})
