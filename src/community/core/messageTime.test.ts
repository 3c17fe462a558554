/*
 * Checks the wording for message times around a fixed present, including a later day, which gets a
 * plain date.
 */
import { expect, it, vi } from 'vitest'
import './texts'
import { formatNewTime } from './messageTime'

it.each([
  ['2025-03-01T00:20', '上午12:20'],
  ['2025-03-01T15:05', '下午3:05'],
  ['2025-02-28T09:05', '昨天 9:05'],
  ['2025-02-27T23:59', '前天 23:59'],
  ['2025-02-21T08:00', '2025年2月21日'],
  ['2025-03-02T08:00', '2025年3月2日'],
])('tells on 1 March when a message of %s came', (time, text) => {
  // Without a zone both times are local, so day borders hold anywhere.
  vi.useFakeTimers({ now: new Date('2025-03-01T16:00') })
  expect(formatNewTime(Date.parse(time) / 1000)).toBe(text)
  vi.useRealTimers()
})

it('names no date where a message has none', () => {
  expect(formatNewTime(0)).toBe('')
})
