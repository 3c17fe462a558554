/*
 * Checks the sign-up form's pure functions: faults in answers, preset options, ticked options and
 * the fee.
 */
import { expect, it, vi } from 'vitest'
import { readEvent } from '@/community/api/records/event'
import '../texts'
import { answersIn, feeOf, formFault, tickedIn } from './form'

// The functions tested here use nothing from the cashier, so an empty module will do.
vi.mock('@/community/cashier', () => ({}))

// Blanks alone count as missing in a required field, while an optional field may stay empty but
// not be malformed. "2.5" fails as `number` and passes as `floatnumber`.
it.each([
  ['text', true, '  ', '请填写答案'],
  ['mobile', false, '', undefined],
  ['mobile', false, '1380000', '答案格式不正确'],
  ['email', true, 'lin@example', '答案格式不正确'],
  ['number', true, '2.5', '答案格式不正确'],
  ['floatnumber', true, '2.5', undefined],
])('a "%s" field (required: %s) answered "%s"', (form_type, is_required, answer, fault) => {
  const field = { field: 'answer', name: '答案', form_type, is_required, input_tips: '', list: [] }
  expect(formFault([field], { answer })).toBe(fault)
})

// An empty text in the draft is an answer too, so only an absent key falls back to the ticked
// "雨衣".
it.each([
  [{}, '雨衣'],
  [{ needs: '' }, ''],
])('starts with the ticked options until the member changes them: %j', (draft, needs) => {
  const list = [
    { name: '对讲机', checked: false },
    { name: '雨衣', checked: true },
  ]
  const field = { field: 'needs', name: '', form_type: 'checkbox', is_required: false, input_tips: '', list }
  expect(answersIn(draft, [field])).toEqual({ needs })
})

it('knows a ticked option that has a comma in its name', () => {
  const list = ['Tent', 'Tent, double', 'Raincoat', 'Radio'].map((name) => ({ name, checked: false }))
  const field = { field: 'needs', name: '', form_type: 'checkbox', is_required: false, input_tips: '', list }
  // "Tent, double" is taken out first, which leaves ",Radio,", so the shorter "Tent" isn't found
  // by mistake.
  expect(tickedIn('Tent, double,Radio', field)).toEqual(['Tent, double', 'Radio'])
})

// The deduction is 0.8: 19.90 becomes 19.1, and 1,250.50 becomes 1249.7. A free activity costs 0
// despite its old amount.
it.each([
  ['a fee in whole cents', 1, '19.90', 19.1],
  ['a fee with separated thousands', 1, '1,250.50', 1249.7],
  ['nothing for what has become free', 0, '19.90', 0],
])('asks for %s', (_, price_type, amount, payPrice) => {
  const event = readEvent({ price_type, price_project: { item: [{ is_cash: 1, amount }] } })
  const deduction = { score_name: '积分', is_allow: true, can_integral: '8', can_money: 0.8 }
  const form = {
    event,
    formList: [],
    deduction: { ...deduction, deduction_ratio: '10', max_money: '20', hint_text: '' },
  }
  expect(feeOf(form, true).payPrice).toBe(payPrice)
})
