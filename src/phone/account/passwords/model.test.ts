/*
 * Pins the order of passwordFault's checks: a missing password is reported before a malformed one,
 * and both before anything about the confirmation.
 */
import { expect, it } from 'vitest'
import { passwordFault } from './model'

it.each([
  ['', 'ride2026', 'tip.tip1035'],
  ['ride202', '', 'tip.tip322'],
  ['onlyletters', 'onlyletters', 'tip.tip322'],
  ['ride2026', '', 'tip.tip323'],
  ['ride2026', 'Ride2026', 'tip.tip324'],
  ['ride2026', 'ride2026', undefined],
])('judges %j, confirmed as %j', (password, confirmPassword, fault) => {
  expect(passwordFault({ password, confirmPassword })).toBe(fault)
})
