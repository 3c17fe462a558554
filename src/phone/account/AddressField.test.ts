/*
 * Types a pasted phone number into the mounted field and checks that only its eleven digits are
 * emitted.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import AddressField from './AddressField.vue'

it('takes a number as the contacts copy it', async () => {
  const field = mount(AddressField, {
    props: { contact: 'phone' },
    global: { mocks: { $t: String } },
  })
  // Invisible direction marks enclose the number; they must go along with `+86` and the blanks.
  await field.get('input').setValue('\u202d+86 138 0000 0001\u202c')
  expect(field.emitted('update:modelValue')).toEqual([['13800000001']])
})
