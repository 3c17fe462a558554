/*
 * Checks the wording of ages against a fixed noon passed as the current time, so that no row
 * depends on the day it runs.
 */
import { expect, it } from 'vitest'
import { ageText } from './age'
import './texts'

// A time 20 seconds ahead gives floor(-20 / 60) = -1 minute, which reaches no step and so reads as
// just now.
it.each([
  ['2025-06-01 11:59:30', '刚刚'],
  ['2025-06-01 12:00:20', '刚刚'],
  ['2025-06-01 11:01:00', '59分钟前'],
  ['2025-05-31 12:30:00', '23小时前'],
  ['2025-05-29 08:00:00', '3天前'],
  ['--', ''],
  [undefined, ''],
])('%s was %s', (time, text) => {
  expect(ageText(time, new Date('2025-06-01T12:00:00').getTime())).toBe(text)
})
