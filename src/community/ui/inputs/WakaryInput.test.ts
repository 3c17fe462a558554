/*
 * Types into the code field and follows its cells, its value and its `finish` events through
 * locking and errors.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import WakaryInput from './WakaryInput.vue'

it('takes digits only, tells a full code once, and makes room after a wrong one', async () => {
  const view = mount(WakaryInput, { props: { maxlength: 4 } })
  const input = view.get('input')
  await input.setValue('12-3')
  expect(view.findAll('.cell').map((cell) => cell.text())).toEqual(['1', '2', '3', ''])
  expect(view.findAll('.active')).toHaveLength(1)

  await input.setValue('您的验证码 12345')
  // Both inputs are cut to 1234, so the second brings no new `finish`.
  await input.setValue('12346')
  await view.setProps({ locked: true })
  await input.setValue('123')
  expect(input.element.value).toBe('1234')
  await view.setProps({ locked: false })
  expect(view.emitted('finish')).toEqual([['1234']])

  await view.setProps({ error: true })
  // The error empties the field, so even the same 1234 counts as a new code.
  for (const next of ['1234', '5678']) {
    expect(input.element.value).toBe('')
    await input.setValue(next)
  }
  expect(view.emitted('finish')).toEqual([['1234'], ['1234'], ['5678']])

  // This parent withdraws the error during `finish`, so 9012 must stay.
  await view.setProps({ onFinish: () => void view.setProps({ error: false }) })
  await input.setValue('9012')
  expect(input.element.value).toBe('9012')
})
