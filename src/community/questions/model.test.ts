/*
 * Checks the arithmetic of bounties and fees: what is kept of a typed amount, what a change
 * returns or costs, how high a bounty may go, and which fee the page starts with.
 */
import { expect, it } from 'vitest'
import { adjustment, bountyLimit, cleanBounty, FREE, startingFee, TOKEN } from './model'

// Decimals are cut, not rounded, and "12." stays so that typing can go on. With a balance of 0.5,
// a typed 5 is lowered to 0.5 and then dropped for being under 1.
it.each([
  ['500', 'points', 120, '120'],
  ['0', 'points', 120, ''],
  ['1.5', 'points', 120, '1'],
  ['12.345', 'token', 50, '12.34'],
  ['1,5', 'token', 50, '1.5'],
  ['12.', 'token', 50, '12.'],
  ['12.3', 'token', 12.34, '12.3'],
  ['80', 'token', 12.34, '12.34'],
  ['0.5', 'token', 50, ''],
  ['5', 'token', 0.5, ''],
] as const)('a bounty typed as %s in %s with a balance of %d is "%s"', (typed, kind, balance, kept) => {
  expect(cleanBounty(typed, kind, balance)).toBe(kept)
})

it.each([
  [{ id: '1', amount: 100 }, { id: '1', amount: 60 }, 40],
  [{ id: '1', amount: 100 }, { id: TOKEN, amount: 60 }, 100],
  [{ id: TOKEN, amount: 12.1 }, { id: TOKEN, amount: 12.4 }, -0.3],
  [{ id: '1', amount: 0 }, { id: '1', amount: 60 }, 0],
])('changing the bounty %o to %o returns %d', (published, chosen, returned) => {
  expect(adjustment(published, chosen)).toBe(returned)
})

it.each([
  [TOKEN, 17.44],
  ['1', 12.34],
])('with 12.34 tokens, a bounty of 5.1 published in the kind %s can become %d tokens', (id, limit) => {
  // Tokens already paid count again: 12.34 + 5.1 = 17.44. A bounty paid in points adds nothing to
  // a token balance.
  expect(bountyLimit({ id, amount: 5.1 }, { id: TOKEN, amount: 12.34 })).toBe(limit)
})

it.each([
  ['', {}, 'points', ''],
  [FREE, {}, 'free', '1'],
  [TOKEN, {}, 'token', '1.5'],
  [TOKEN, { areWalletsOpen: false }, 'free', '1.5'],
  [TOKEN, { openMoney: false }, 'points', ''],
  [TOKEN, { openMoney: false, openScore: false }, 'free', ''],
  ['2', { openScore: false }, 'free', ''],
])('a fee of the type "%s" starts, given %o, as %s', (look_score_type, closed, kind, score) => {
  const offer = { openScore: true, openMoney: true, areWalletsOpen: true, ...closed }
  expect(startingFee({ look_score_type, look_score: '1.5' }, offer)).toEqual({ kind, score })
})
