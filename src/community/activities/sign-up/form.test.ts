import { expect, it, vi } from 'vitest'
import '../texts'
import { answersIn, formFault } from './form'

vi.mock('@/community/cashier', () => ({}))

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
