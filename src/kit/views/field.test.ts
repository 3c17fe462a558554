/*
 * Types into a mounted `TextField` whose text `keepClean` cleans, and checks both the text and the
 * caret that result; a second table reads account names with `accountText` alone.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { defineComponent, h, nextTick, ref } from 'vue'
import { accountText, digitsOf, keepClean, upTo } from './field'
import TextField from './TextField.vue'

const PhoneField = defineComponent(() => {
  const phone = ref('')
  keepClean(phone, (typed, before) => upTo(11, digitsOf(typed), before))
  return () =>
    h(TextField, { modelValue: phone.value, 'onUpdate:modelValue': (typed) => (phone.value = typed) })
})

// "|" is the caret after what was typed or pasted.
it.each([
  ['a digit typed into a full number', '13800138000', '138005|138000', '13800|138000'],
  ['a blank', '138001', '138 |001', '138|001'],
  ['a longer text in place of the number', '13800138000', '139 0013 9000, 2|', '13900139000|'],
])('cleans %s', async (_, before, typed, after) => {
  const view = mount(PhoneField, { attachTo: document.body })
  const input = view.get('input')
  input.element.focus()
  await input.setValue(before)
  // Puts text and caret where typing would leave them, then sends the event. In the first case the
  // 12 digits still end with the old `138000`, so `upTo` restores the old number, and the six
  // digits behind the caret put it at 11 - 6 = 5.
  input.element.value = typed.replace('|', '')
  input.element.setSelectionRange(typed.indexOf('|'), typed.indexOf('|'))
  await input.trigger('input')
  await nextTick()
  const { value, selectionStart } = input.element
  expect(`${value.slice(0, selectionStart ?? 0)}|${value.slice(selectionStart ?? 0)}`).toBe(after)
})

it.each([
  ['+86 138-0013-8000', '13800138000'],
  ['0086 138 0013 8000', '13800138000'],
  [' ride-138-0013@example.com', 'ride-138-0013@example.com'],
])('reads the account "%s"', (typed, account) => expect(accountText(typed)).toBe(account))
