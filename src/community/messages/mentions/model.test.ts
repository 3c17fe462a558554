/*
 * Checks that the same HTML is reduced to its words for type 1 but kept as typed for type 0.
 */
import { expect, it } from 'vitest'
import { textOf } from './model'

it.each([
  ['a post', 1, '五点出发\n山顶见'],
  ['a comment', 0, '<p style="height:9000px">五点出发</p><p>山顶见</p>'],
])('sums up %s by its words', (_, type, text) => {
  const content = '<p style="height:9000px">五点出发</p><p>山顶见</p>'
  expect(textOf({ type, content, title: '', summary: '' })).toBe(text)
})
