/*
 * Pins the text helpers with small tables and direct calls. The language is module state that the
 * tests share: the tables expect Chinese, so a test that switches to English has to put Chinese
 * back when it finishes.
 */
import { expect, it, onTestFinished } from 'vitest'
import { setLanguage } from '@/kit/text'
import { cutString, dateFormat, joinNames, numFormat, numFormatLow, price, unitAfter } from './format'
import './texts'

const wide = (count: number) => '骑'.repeat(count)

// The limit is 36. Eighteen wide characters land exactly on it and get the dots although nothing
// is lost; 35 narrow ones plus a wide one would make 37, so the wide one goes without dots.
it.each([
  [wide(17), wide(17)],
  [wide(18), `${wide(18)}...`],
  [`${wide(17)}abc`, `${wide(17)}ab...`],
  ['a'.repeat(35), 'a'.repeat(35)],
  [`${'a'.repeat(35)}骑`, 'a'.repeat(35)],
  // An emoji is never split.
  [`${wide(17)}🏍🏍`, wide(17)],
])('cuts %s to its width', (text, cut) => {
  expect(cutString(text)).toBe(cut)
})

// 19,999 is 19.999 tenths of 万: rounded 20, floored 19.
it.each([
  [undefined, '', ''],
  [999, '999', '999'],
  [1050, '1050', '1050'],
  [19_999, '2万', '1.9万'],
  [100_000_000, '1亿', '1亿'],
])('shortens %s to %s, or %s without rounding up', (count, rounded, floored) => {
  expect(numFormat(count)).toBe(rounded)
  expect(numFormatLow(count)).toBe(floored)
})

it.each([
  ['1.2W', '1.2万'],
  ['1.1K', '1100'],
])('writes %s, which the back-end has shortened, as %s', (sent, text) => {
  expect(numFormat(sent)).toBe(text)
})

it('writes a time as it is on the phone', () => {
  // Month 2 is March; built from local parts, the result holds in any time zone.
  const time = new Date(2025, 2, 1, 9, 5, 7).getTime()
  expect(dateFormat(time)).toBe('2025-03-01 09:05:07')
})

it.each([
  ['12.5', '12.50'],
  ['12.00', '12'],
  ['1,234,567.50', '1234567.50'],
  [8, '8'],
  ['0', '0'],
  [0, ''],
  ['', ''],
  [undefined, ''],
  ['免费', ''],
])('shows the price %s as "%s"', (value, text) => expect(price(value)).toBe(text))

it('shortens counts by thousands for an English reader', () => {
  setLanguage('en-US')
  onTestFinished(() => setLanguage('zh-CN'))

  expect([46_240, 2_500_000].map(numFormat)).toEqual(['46.2k', '2.5M'])
})

it('separates names as the reader does', () => {
  expect(joinNames(['阿橘', '牧云'])).toBe('阿橘、牧云')
  setLanguage('en-US')
  onTestFinished(() => setLanguage('zh-CN'))
  expect(joinNames(['阿橘', '牧云'])).toBe('阿橘, 牧云')
})

it('writes a currency after 1 in the singular', () => {
  expect(['1', '1.00', '12'].map((amount) => unitAfter(amount, 'tokens'))).toEqual([
    'token',
    'token',
    'tokens',
  ])
})
