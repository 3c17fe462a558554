/*
 * Checks how typed or stored text is counted, opened in an editor and searched for a topic.
 */
import { expect, it } from 'vitest'
import { editable, textLength, topicRetrieval } from './text'

// In the second row "a & b" counts 5 and "[笑]" 3, as only codes in Latin letters are free. Plain
// text counts everything: 7 + 2 + 1 = 10.
it.each([
  ['<p>[Smile]ab</p><p></p>', true, 2],
  ['<p>a &amp; b<img src="x.png">[笑]</p>', true, 8],
  ['[Smile]ab\n', false, 10],
])('counts %j (formatted: %s) as %i', (content, isRich, length) => {
  expect(textLength(content, isRich)).toBe(length)
})

it.each([
  ['胎压 a<b\n第二行', true, '<p>胎压 a&lt;b</p><p>第二行</p>'],
  ['<p>第一行</p><p>第二行</p>', false, '第一行\n第二行'],
  ['<p>a&#60;b<br><br>&quot;夜骑&quot;</p>', false, 'a<b\n\n"夜骑"'],
  ['<p>看图<img src="a.png"></p>', false, '<p>看图<img src="a.png"></p>'],
])('opens %j (formatted: %s) without losing any of it', (stored, isRich, opened) => {
  expect(editable(stored, isRich)).toBe(opened)
})

// Narrow and wide signs may be mixed, but a single one marks no topic.
it.each([
  ['去#夜骑#吧', { text: '去吧', topic: '夜骑' }],
  ['＃夜骑＃', { text: '', topic: '夜骑' }],
  ['#夜骑＃走', { text: '走', topic: '夜骑' }],
  ['92#汽油', undefined],
])('finds the topic in %j', (typed, found) => {
  expect(topicRetrieval(typed)).toEqual(found)
})
