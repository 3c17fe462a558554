/*
 * Checks when the token card shows: range 0 passes on iOS and elsewhere, range 1 passes elsewhere,
 * and range 2 or a missing range fails on iOS.
 */
import { expect, it } from 'vitest'
import { showsTokenCard } from './model'

it.each([
  [true, 1, false, true],
  [false, 1, true, false],
  [true, 0, true, true],
  [true, 0, false, false],
  [true, 2, true, false],
  [true, undefined, true, false],
])(
  'with top-up %s, range %s and iOS %s, shows the token card: %s',
  (token_recharge, usable_range, isIos, shows) => {
    expect(showsTokenCard({ token_name: '岚币', token_recharge, usable_range }, isIos)).toBe(shows)
  },
)
