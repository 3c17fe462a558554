import { expect, it, onTestFinished, vi } from 'vitest'
import { setLanguage } from '@/kit/text'
import { cutString, formatNewTime, numFormat, numFormatLow, price, sizeFormat } from './format'
import './texts'

const wide = (count: number) => '骑'.repeat(count)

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

it.each([
  [1024, '1024B'],
  [1025, '1.0KB'],
  [1_048_576, '1024.0KB'],
  [1_073_741_824, '1024.0MB'],
])('writes %d bytes as %s', (bytes, text) => {
  expect(sizeFormat(bytes)).toBe(text)
})

it.each([
  ['2025-03-01T00:20', '上午12:20'],
  ['2025-03-01T15:05', '下午3:05'],
  ['2025-02-28T09:05', '昨天 9:05'],
  ['2025-02-27T23:59', '前天 23:59'],
  ['2025-02-21T08:00', '2025年2月21日'],
  ['2025-03-02T08:00', '2025年3月2日'],
])('tells on 1 March when a message of %s came', (time, text) => {
  vi.useFakeTimers({ now: new Date('2025-03-01T16:00') })
  expect(formatNewTime(Date.parse(time) / 1000)).toBe(text)
  vi.useRealTimers()
})

it.each([
  ['12.5', '12.50'],
  ['12.00', '12'],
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
