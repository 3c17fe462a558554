/*
 * Checks that a mark shows its parent's value, not the browser's own tick.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import CheckMark from './CheckMark.vue'

it.each([
  ['a single mark', false, undefined],
  ['one of a group', ['b'], 'a'],
])('stays unticked while its parent refuses the tick: %s', async (_, modelValue, value) => {
  const mark = mount(CheckMark, { props: { modelValue, value, 'onUpdate:modelValue': () => {} } })
  const input = mark.get('input')
  // This ticks the element itself, and the parent's handler ignores the update, so the component
  // has to untick it again.
  await input.setValue(true)
  expect(mark.emitted('update:modelValue')).toHaveLength(1)
  expect(input.element.checked).toBe(false)
})
