/*
 * Checks when a tap on a remove button counts, using fake timers to control the wait. Taps right
 * after mounting or after a change of the list emit nothing, nor does one on a member listed in
 * `removedIds`.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { texts } from '@/kit/text'
import { NO_TEAM, readMember } from './model'
import TeamPanel from './TeamPanel.vue'

const membersOf = (...ids: string[]) => ids.map((memberId) => readMember({ memberId, nickName: memberId }))

it('removes nobody twice, and nobody who has just come or moved under the finger', async () => {
  vi.useFakeTimers()
  const panel = mount(TeamPanel, {
    props: { team: NO_TEAM, members: membersOf('a', 'b', 'c'), canEdit: true },
    global: { plugins: [texts] },
  })
  // Finds the button anew for each tap: the second one belongs to "b" at first, and to "c" once
  // "b" has gone.
  const tapSecond = () => panel.findAll('.remove')[1]?.trigger('click')
  await tapSecond()
  expect(panel.emitted('remove')).toBeUndefined()
  vi.advanceTimersByTime(600)
  await tapSecond()
  await panel.setProps({ removedIds: ['b'] })
  await tapSecond()
  expect(panel.emitted('remove')).toEqual([['b']])

  await panel.setProps({ members: membersOf('a', 'c'), removedIds: [] })
  await tapSecond()
  expect(panel.emitted('remove')).toEqual([['b']])
  vi.advanceTimersByTime(600)
  await tapSecond()
  expect(panel.emitted('remove')).toEqual([['b'], ['c']])
  vi.useRealTimers()
})
