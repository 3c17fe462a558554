/*
 * Checks that opening the tasks pays a new member for what is already finished, and a member of
 * the sample data nothing.
 */
import { expect, it } from 'vitest'
import { HOUR } from '../time'
import { World } from '../world'
import { ledger, toUnits } from './ledger'
import { members } from './members'
import { posts } from './posts'
import { showTasks } from './tasks'

it.each([
  ['nothing for what the sample data has done', false],
  ['a new member for what was done before the tasks were first opened', true],
])('pays %s', (_, isNew) => {
  const world = new World({ now: '2026-06-10T12:00:00' })
  const [member] = members(world).all
  if (!member) throw new Error('There are no members.')
  // The phone app may have registered them before the community was first opened.
  if (isNew) member.add_time = (posts(world).openedAt - HOUR) / 1000
  const score = () => toUnits(ledger(world).of(member.uid).balance('score'))
  // Has to be read before `showTasks`, because that call is what pays.
  const before = score()

  const done = showTasks(world, member).filter((task) => task.done === task.require)
  const worth = done.reduce((sum, { points }) => sum + points, 0)
  // With nothing finished, the new member would be owed 0 as well, and the two cases would no
  // longer differ.
  expect(worth).toBeGreaterThan(0)
  expect(score() - before).toBe(isNew ? worth : 0)
})
