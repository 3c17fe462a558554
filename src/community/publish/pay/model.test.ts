/*
 * Pins down how amounts are fitted, which payments are offered and which objection to a price
 * comes first.
 */
import { expect, it } from 'vitest'
import '../texts'
import { fitAmount, getPayments, objectionTo, readTipSettings } from './model'

it.each([
  ['12.345', '12.34'],
  [' 12,5', '12.5'],
  ['1,500', '1500'],
  ['0.5', '1'],
  ['', '1'],
  ['123456', '9999'],
])('fits the amount %j to %s', (typed, amount) => {
  expect(fitAmount(typed)).toBe(amount)
})

it('offers no money on iOS, and keeps the order of the site', () => {
  // The results are positions in `PAYMENTS`: token is 2 and score 1, while the unknown gold is
  // dropped.
  expect(getPayments(['token', 'gold', 'score', 'rmb'], true)).toEqual([2, 1])
  expect(getPayments(['token', 'rmb'], false)).toEqual([2, 0])
})

// Each price passes the checks before the one that stops it.
it.each([
  [{ payType: 1, amount: 5 }, '请选择付费内容'],
  [{ filePay: 1, payType: 0, amount: 5 }, '选择支付方式'],
  [{ filePay: 1, payType: 1 }, '*请输入支付金额'],
  [{ filePay: 1, payType: 1, amount: 100_000 }, '*输入金额不能大于 99999 或小于 1 '],
  [{ filePay: 1, payType: 1, amount: 5 }, undefined],
])('checks the price %j', (price, objection) => {
  expect(objectionTo(readTipSettings(price), [1, 2])).toBe(objection)
})
