/*
 * Checks the date helpers against a faked clock, which each test sets to the moment it needs.
 * Times are built with `getDateByTime`, that is in local time, so the expectations hold in
 * whatever zone the tests run.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { computed } from 'vue'
import {
  formatDate,
  formatTimeZone,
  getDateByTime,
  getStartEndTimeByNum,
  isDateString,
  quickTimeChangeByVal,
} from './dates'
import './texts'

beforeEach(() => void vi.useFakeTimers())

describe('dates', () => {
  // On 2024-03-31, `lastMonth` starts at offset 1 - 31 - 29 = -59, which is 02-01, and ends at
  // -31, which is 02-29. On Sunday 03-03, `theWeek` starts (0 + 6) % 7 = 6 days back.
  it.each([
    ['2024-03-01', 'theWeek', '2024-02-26', '2024-03-01'],
    ['2024-03-03', 'theWeek', '2024-02-26', '2024-03-03'],
    ['2024-03-03', 'lastWeek', '2024-02-19', '2024-02-25'],
    ['2024-03-04', 'lastWeek', '2024-02-26', '2024-03-03'],
    ['2024-03-31', 'theMonth', '2024-03-01', '2024-03-31'],
    ['2024-03-31', 'lastMonth', '2024-02-01', '2024-02-29'],
    ['2024-03-31', 'yesterday', '2024-03-30', '2024-03-30'],
    ['2024-03-31', 'recently7', '2024-03-24', '2024-03-30'],
    ['2024-03-31', 'recently365', '2023-04-01', '2024-03-31'],
  ])('on %s, %s runs from %s to %s', (today, range, first, last) => {
    vi.setSystemTime(getDateByTime(`${today} 23:30:00`))
    expect(quickTimeChangeByVal(range)).toEqual([`${first} 00:00:00`, `${last} 23:59:59`])
  })

  it.each([
    ['2024-03-01 08:05:09', '今天 08:05'],
    ['2024-02-29 23:59:59', '昨天 23:59'],
    ['2024-02-28 10:00:00', '02-28 10:00'],
  ])('shows %s as %s', (time, text) => {
    vi.setSystemTime(getDateByTime('2024-03-01 00:10:00'))
    expect(formatDate(time)).toBe(text)
  })

  it('no longer calls a day today once the app returns on the next', () => {
    const hide = vi.spyOn(document, 'hidden', 'get')
    vi.setSystemTime(getDateByTime('2024-03-01 23:00:00'))
    // A computed value keeps its result until something reactive it has read changes; moving the
    // clock alone would leave the old text.
    const shown = computed(() => formatDate('2024-03-01 08:05:09'))
    expect(shown.value).toBe('今天 08:05')

    vi.setSystemTime(getDateByTime('2024-03-02 07:00:00'))
    // Leaving the app and returning is what makes the text be worked out again, so both states are
    // announced in turn.
    for (const isHidden of [true, false]) {
      hide.mockReturnValue(isHidden)
      document.dispatchEvent(new Event('visibilitychange'))
    }
    expect(shown.value).toBe('昨天 08:05')
  })

  it('knows the calendar', () => {
    expect(getStartEndTimeByNum(-1, 'day', '2024-03-01')).toBe('2024-02-29')
    // Months count from 0 in `Date.UTC`, so this is 29 February, 20:00 UTC; eight hours more lead
    // into March.
    expect(formatTimeZone(Date.UTC(2024, 1, 29, 20), 8, 'YYYY-MM-DD HH:mm')).toBe('2024-03-01 04:00')
    // An impossible day rolls over when parsed: "2023-02-29" becomes 2023-03-01, which the text
    // doesn't start with.
    expect(['2024-02-29', '2023-02-29', '2024-04-31', 'soon'].map(isDateString)).toEqual([
      true,
      false,
      false,
      false,
    ])
  })
})
