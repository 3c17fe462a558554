/*
 * Checks where a nickname is cut: ten units of width fit, and wide characters use up more of them.
 */
import { expect, it } from 'vitest'
import { subString } from './model'

it.each([
  ['abcdefghij', 'abcdefghij'],
  ['abcdefghijk', 'abcdefghij...'],
  ['abcdefghi风', 'abcdefghi...'],
  ['山野的骑士', '山野的骑士'],
  ['山野的风骑士', '山野的风骑...'],
  ['山野的风🏍', '山野的风...'],
])('cuts the nickname %s to %s', (nickname, cut) => {
  expect(subString(nickname)).toBe(cut)
})
