import { expect, it } from 'vitest'
import { formRules, isNumber } from './validation'

it.each([
  [' 12.5 ', true],
  ['1e3', true],
  [0, true],
  ['', false],
  ['12a', false],
  [NaN, false],
  [Infinity, false],
  [null, false],
])('tells whether %j is a number', (value, expected) => expect(isNumber(value)).toBe(expected))

it.each([
  ['abcd1234', true],
  ['12345678,', true],
  ['abcdefgh', false],
  ['abc1234', false],
  ['abcdefgh123456789', false],
  ['abcd 1234', false],
  ['密码abcd1234', false],
])('judges the password "%s"', (password, isFit) =>
  expect(formRules('verifyNumABCTesu', password)).toBe(isFit),
)
