/*
 * Checks which problem a withdrawal form reports. Each row replaces one field of a valid form.
 */
import { expect, it } from 'vitest'
import { formProblem } from './model'

// The balance itself, 218.5, may be withdrawn in full. 1.005 has three decimals and 1e2 isn't
// plain digits, so the pattern rejects both before any amounts are compared.
it.each([
  [{ amount: '218.5' }, undefined],
  [{ amount: '218.51' }, 'withdrawal.tooMuch'],
  [{ amount: '0.99' }, 'withdrawal.tooLittle'],
  [{ amount: '1.005' }, 'withdrawal.badAmount'],
  [{ amount: '1e2' }, 'withdrawal.badAmount'],
  [{ amount: '-5' }, 'withdrawal.badAmount'],
  [{ account: '' }, 'withdrawal.enterAccount'],
  [{ real_name: '' }, 'withdrawal.enterName'],
])('finds in %j, with 218.50 in the wallet: %s', (fields, problem) => {
  const form = {
    amount: '1',
    pay_type: 'alipay',
    account: 'wind@example.com',
    real_name: '林风',
    ...fields,
  } as const
  expect(formProblem(form, '218.50')).toBe(problem)
})
