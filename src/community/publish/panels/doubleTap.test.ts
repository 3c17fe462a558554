/*
 * Checks that the double-tap guard spans different components: a click on a row also silences the
 * chip and the suggestions that are clicked right after it.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { texts } from '@/kit/text'
import RemoveButton from './RemoveButton.vue'
import SelectItem from './SelectItem.vue'
import Suggestions from './Suggestions.vue'

it('removes one row or chip with a double tap, although the next one or a suggestion has moved there', async () => {
  const global = { plugins: [texts] }
  const rows = ['1', '2'].map((name) => mount(RemoveButton, { props: { name }, global }))
  const chip = mount(SelectItem, { props: { text: '3' }, global })
  const topics = mount(Suggestions, {
    props: { icon: () => null, title: '热门话题', entries: ['4'] },
    global,
  })
  const buttons = [...rows, chip.get('button'), ...topics.findAll('button')]
  // Dispatched without awaiting in between, so that the time stamps stay well within the 350 ms of
  // `isDoubleTap`.
  for (const { element } of buttons) element.dispatchEvent(new MouseEvent('click'))
  // `undefined` means that the event was never emitted.
  expect(rows.map((row) => row.emitted('click')?.length)).toEqual([1, undefined])
  expect(chip.emitted('del')).toBeUndefined()
  expect([topics.emitted('more'), topics.emitted('choose')]).toEqual([undefined, undefined])
})
