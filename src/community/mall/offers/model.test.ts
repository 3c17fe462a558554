/*
 * Tabulates what a group-buying team offers, by its state, by whether the viewer belongs to it and
 * by the page they came from. State 4 matches no branch and offers nothing.
 */
import { expect, it } from 'vitest'
import { TeamState } from '@/community/api/mallOffers'
import { teamAction } from './model'

it.each([
  [TeamState.running, true, undefined, 'invite'],
  [TeamState.running, false, undefined, 'join'],
  [TeamState.full, true, undefined, 'order'],
  [TeamState.full, true, 'orderDetail', undefined],
  [TeamState.full, false, undefined, 'moreGoods'],
  [TeamState.lapsed, true, undefined, 'moreGoods'],
  [4, false, undefined, undefined],
])(
  'a team in state %i offers its member (%s) who came from %s: %s',
  (state, userBool, pageSource, action) => {
    expect(teamAction({ state, userBool }, pageSource)).toBe(action)
  },
)
