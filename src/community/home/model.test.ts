/*
 * Checks how a channel's id and sign choose its kind of tab, where an id of `OWN_FEEDS` outranks
 * the sign and the sign outranks 6 for the city, and which rows an advert follows.
 */
import { expect, it } from 'vitest'
import { hasAdAfter, kindOf } from './model'

it.each([
  ['1', 'weixinzhibo', 'follow'],
  ['4', '', 'topics'],
  ['6', 'weixinzhibo', 'live'],
  ['6', '', 'city'],
  ['12', '', 'channel'],
])('takes channel %s with the sign "%s" for %s', (id, sign, kind) => {
  expect(kindOf({ id, sign })).toBe(kind)
})

it.each([
  [3, [3, 6]],
  [0, [1, 2, 3, 4, 5, 6]],
])('with a gap of %i, puts adverts after the rows %j', (gap, rows) => {
  expect([0, 1, 2, 3, 4, 5, 6].filter((index) => hasAdAfter(index, gap))).toEqual(rows)
})
