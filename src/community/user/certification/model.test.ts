/*
 * Pins down what applicationOf offers for each status and verdict, and which objection objectionTo
 * raises first. The texts are imported for their effect, because the objections are compared in
 * their Chinese wording.
 */
import { expect, it } from 'vitest'
import { applicationOf, objectionTo } from './model'
import './texts'

it.each([
  [undefined, true, 'certification.apply', true, true],
  [undefined, false, 'certification.apply', false, true],
  [-1, true, 'certification.applyAgain', true, false],
  [0, true, 'certification.pending', false, false],
  [1, true, 'certification.approved', false, false],
])('status %s with the verdict %s offers %s', (status, satisfy_status, buttonText, canApply, showsAllMet) => {
  // Without conditions every() is true, so showsAllMet depends on the status alone here.
  const kind = { name: '', status, satisfy_status, cateconditions: [], cateprivileges: [] }
  expect(applicationOf(kind)).toEqual({ buttonText, canApply, showsAllMet })
})

// A blank name counts as missing, and a phone number that is left out is no objection, since that
// field is optional.
it.each([
  [{ name: ' ' }, '请输入姓名'],
  [{ name: '林' }, '请上传证件'],
  [{ name: '林', licence: '/a.png', phone: '138' }, '请输入正确的手机号'],
  [{ name: '林', licence: '/a.png' }, undefined],
])('the values %j meet the objection %s', (values, objection) => {
  const fields = [
    { id: 'name', label: '姓名', kind: 'text', required: true, options: [] },
    { id: 'phone', label: '电话', kind: 'phone', required: false, options: [] },
    { id: 'licence', label: '证件', kind: 'images', required: true, options: [] },
  ]
  expect(objectionTo(fields, values)).toBe(objection)
})
