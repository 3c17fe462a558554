import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { texts } from '@/kit/text'
import RemoveButton from './RemoveButton.vue'
import SelectItem from './SelectItem.vue'

it('removes one row or chip with a double tap, although the next one has moved there', async () => {
  const global = { plugins: [texts] }
  const rows = ['1', '2'].map((name) => mount(RemoveButton, { props: { name }, global }))
  const chip = mount(SelectItem, { props: { text: '3' }, global })
  for (const { element } of [...rows, chip.get('button')]) element.dispatchEvent(new MouseEvent('click'))
  expect(rows.map((row) => row.emitted('click')?.length)).toEqual([1, undefined])
  expect(chip.emitted('del')).toBeUndefined()
})
