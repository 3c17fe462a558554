/*
 * Checks by exact output the two rewrites of a post, one for received HTML and one for typed text,
 * so even the blanks that removed attributes leave behind count.
 */
import { expect, it } from 'vitest'
import { parseText, postContentHandle } from './postContent'

it.each([
  [`<IMG src="a.jpg" style="width:9px" width='9' alt="x">`, '<IMG src="a.jpg"   alt="x">'],
  [
    '<p style="font-family:&quot;Arial&quot;;color:red">x</p>',
    `<p style="font-family:'Arial';color:red">x</p>`,
  ],
  [
    '<p style="font-family:"Times New Roman", "宋体";color:red" class="a" hidden>x</p>',
    `<p style="font-family:'Times New Roman', '宋体';color:red" class="a" hidden>x</p>`,
  ],
  ['他说&quot;慢点&quot;', '他说"慢点"'],
  ['<p title="&quot; onclick=&quot;steal()">x</p>', '<p title="&quot; onclick=&quot;steal()">x</p>'],
])('fits %s into our pages', (html, fitted) => {
  expect(postContentHandle(html)).toBe(fitted)
})

// Of the two spaces in `Ride  slowly` the first becomes U+00A0 and the second can still wrap. Tags
// match as a whole, which keeps the spaces in `a  b.jpg`.
it.each([
  ['慢\r\n点\n骑', '慢<br/>点<br/>骑'],
  ['Ride  slowly today\r', 'Ride\u00a0 slowly today\r'],
  [' a\n b', '\u00a0a<br/>\u00a0b'],
  ['<p class="a"> a</p><p> </p> b', '<p class="a">\u00a0a</p><p>\u00a0</p> b'],
  ['a <img src="a  b.jpg">', 'a <img src="a  b.jpg">'],
])('keeps the breaks and blanks of %o', (text, html) => {
  expect(parseText(text)).toBe(html)
})
