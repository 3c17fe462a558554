/*
 * Checks that focus alone doesn't select a round. Starting from index 1, focusing the first button
 * emits nothing; the Tab key's release on it then emits index 0 once.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { readRaceDetail } from './rounds'
import RoundTimeline from './RoundTimeline.vue'

it('selects the round that the keyboard reaches, but not the one that is focused when the app returns', async () => {
  const { rounds } = readRaceDetail({ rounds: [{ roundId: 'a' }, { roundId: 'b' }] }, '', 0)
  const timeline = mount(RoundTimeline, { props: { rounds, modelValue: 1 } })
  const first = timeline.get('button')
  await first.trigger('focus')
  expect(timeline.emitted('update:modelValue')).toBeUndefined()
  await first.trigger('keyup', { key: 'Tab' })
  expect(timeline.emitted('update:modelValue')).toEqual([[0]])
})
