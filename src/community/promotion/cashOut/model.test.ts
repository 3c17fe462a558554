/*
 * Checks the two pure rules of the cash-out form: how typed text is cut down to an amount, and
 * which text key names the first problem.
 */
import { expect, it } from 'vitest'
import { type CashOutForm, formProblem, limitAmount } from './model'

// '1.2.3' ends before its second point, and '8。5' would become 85 if the full stop weren't turned
// into a point first.
it.each([
  ['12.345', '12.34'],
  ['007', '7'],
  ['.5', '0.5'],
  ['1.2.3', '1.2'],
  ['-3元', '3'],
  ['8。5', '8.5'],
])('limits the amount %s to %s', (typed, amount) => {
  expect(limitAmount(typed)).toBe(amount)
})

const filled: CashOutForm = {
  cashNum: '50',
  activeTab: 'wechat',
  weixinAccount: 'wind',
  weixinRealName: '林远',
  paymentCode: '/code.png',
  aliAccount: '',
  realName: '',
}

// Each change is laid over the filled form. The wallet row passes without an account because only
// the amount is checked there.
it.each<[Partial<CashOutForm>, string | undefined]>([
  [{}, undefined],
  [{ cashNum: '0.99' }, 'cashOut.amountHint'],
  [{ cashNum: '50.01' }, 'cashOut.tooMuch'],
  [{ weixinRealName: ' ' }, 'cashOut.weChatNameHint'],
  [{ paymentCode: '' }, 'cashOut.needsPaymentCode'],
  [{ activeTab: 'alipay' }, 'cashOut.aliAccountHint'],
  [{ activeTab: 'yue', weixinAccount: '' }, undefined],
])('checks the form with %j against 50 yuan', (change, problem) => {
  expect(formProblem({ ...filled, ...change }, '50.00')).toBe(problem)
})
