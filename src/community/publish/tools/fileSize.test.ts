/*
 * Checks `sizeFormat` at its limits: exactly 1024 still stays in the smaller unit, and unreadable
 * text comes back unchanged.
 */
import { expect, it } from 'vitest'
import { sizeFormat } from './fileSize'

it.each([
  [1024, '1024B'],
  [1025, '1.0KB'],
  [1_048_576, '1024.0KB'],
  [1_073_741_824, '1024.0MB'],
  ['2048', '2.0KB'],
  ['412KB', '412KB'],
  ['', ''],
])('writes the size %o as %o', (size, text) => {
  expect(sizeFormat(size)).toBe(text)
})
