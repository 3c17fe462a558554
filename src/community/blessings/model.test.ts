/*
 * Checks the last millisecond of writing and the first after it, and how cards are dealt into two
 * rows.
 */
import { expect, it } from 'vitest'
import { isWritingOpen, roll } from './model'

it.each([
  ['2024-05-10', '2024-05-10T23:59:59.999', true],
  ['2024-05-10', '2024-05-11T00:00:00.000', false],
  ['', '2024-05-10T12:00:00', false],
])('writing for "%s" at %s is open: %s', (day, now, isOpen) => {
  // A time without an offset is read as local, like the day it is compared with.
  expect(isWritingOpen(day, new Date(now).getTime())).toBe(isOpen)
})

it.each([
  ['a', ['aa', '']],
  ['abcde', ['ace', 'bd']],
])('deals the cards %s into two rows', (cards, rows) => {
  expect(roll([...cards]).map((row) => row.join(''))).toEqual(rows)
})
