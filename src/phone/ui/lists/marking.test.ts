/*
 * Checks that matching ignores case, takes "(" literally and leaves a text whole when nothing was
 * typed.
 */
import { expect, it } from 'vitest'
import { marking } from './marking'

it.each([
  ['Old Town (old)', 'old', 'Old| Town (|old|)'],
  ['A (B) (C)', '(', 'A |(|B) |(|C)'],
  ['滨江大道', '', '滨江大道'],
])('marks in %s what was typed: %s', (name, typed, pieces) => {
  expect(marking(name, typed).map(({ text }) => text)).toEqual(pieces.split('|'))
  expect(marking(name, typed).some(({ isMatch }) => isMatch)).toBe(typed !== '')
})
