/*
 * Checks when a switch counts as on, then mounts the list to see which events its rows raise and
 * where input goes.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { isSwitchedOn } from './formInfo'
import FormInfo from './FormInfo.vue'

// Without `openSwitch` only `true` itself is on, so 1 and 'true' are off. With it both sides are
// compared as texts: '1' matches 1, and 0 matches '0'.
it.each([
  [true, undefined, true],
  [1, undefined, false],
  ['true', undefined, false],
  ['1', 1, true],
  [0, '0', true],
  [undefined, 1, false],
])('a switch with %j is on for %j: %j', (value, openSwitch, isOn) => {
  expect(isSwitchedOn({ fieldName: 'Push', fieldCode: 'push', openSwitch }, { push: value })).toBe(isOn)
})

it('tells taps on rows from taps on their switches, and writes into the page’s values', async () => {
  const change = vi.fn()
  const values = reactive({ push: false, plate: '' })
  const push = { fieldName: 'Push', fieldCode: 'push', controlType: 'switch', change }
  const plate = { fieldName: 'Plate', fieldCode: 'plate', controlType: 'input' }
  const list = mount(FormInfo, { props: { formList: [push, plate], formData: values } })

  await list.get('[role=switch]').trigger('click')
  expect(change).toHaveBeenCalledWith(true, push)
  // A tap on the switch must not also count as a tap on its row.
  expect(list.emitted('clickFormInfoItem')).toBeUndefined()

  await list.get('.formInfoItem-push').trigger('click')
  expect(list.emitted('clickFormInfoItem')).toEqual([[push]])

  await list.get('input').setValue('浙A·6F208')
  // The input changes the object that was passed in, with no event for the page to handle.
  expect(values.plate).toBe('浙A·6F208')
})
