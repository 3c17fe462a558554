/*
 * Checks isValidNickname with a range of 2 to 12: mixed scripts pass, while bad lengths, digits
 * alone, spaces and dots fail.
 */
import { expect, it } from 'vitest'
import { isValidNickname } from './model'

it.each([
  ['山野_wind-7', true],
  ['老周', true],
  ['周', false],
  ['abcdefghijklm', false],
  ['12345', false],
  ['山野 的风', false],
  ['wind.7', false],
])('the nickname %j is valid: %s', (name, isValid) => {
  expect(isValidNickname(name, { min: 2, max: 12 })).toBe(isValid)
})
