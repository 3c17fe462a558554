/*
 * Works the two wheels of a picker by keyboard and click, then reads the choice it confirms.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, expect, it } from 'vitest'
import DataPicker from './DataPicker.vue'
import PickerSheet from './PickerSheet.vue'
import type { TreeNode } from './tree'
import WheelColumn from './WheelColumn.vue'

enableAutoUnmount(afterEach)

const node = (text: string, ...children: TreeNode[]): TreeNode => ({ text, value: text, children })
const tree = [node('北京', node('东城'), node('西城')), node('福建', node('福州'), node('厦门'))]

it('keeps its place when a wheel is touched but not turned', async () => {
  const picker = mount(DataPicker, { props: { show: true, tree } })
  const [provinces, cities] = picker.findAllComponents(WheelColumn)
  // The city moves to 西城, then the province to 福建, whose cities start at 福州. The click turns
  // nothing, so 福州 must stay and not give way to 厦门.
  await cities?.trigger('keydown.down')
  await provinces?.trigger('keydown.down')
  await cities?.trigger('click')
  picker.findComponent(PickerSheet).vm.$emit('confirm')
  expect(picker.emitted('change')).toMatchObject([[[{ text: '福建' }, { text: '福州' }]]])
})
