/*
 * Checks that a birthday survives a switch of calendar, a month too short for its day, and years
 * whose leap month shifts the rows. The texts are imported because the expected strings contain
 * translated words.
 */
import { expect, it } from 'vitest'
import '../texts'
import { birthdayAt, convert, FIRST_YEAR, turn } from './calendar'

it('keeps the day when the calendar is switched, also in a leap month', () => {
  // Rows count from 0, so this is 23 May 2020. Hour row 0 means unknown; row 1 starts at 23:00.
  const solar = [2020 - FIRST_YEAR, 4, 22, 1]
  const lunar = convert(solar, true)
  expect(birthdayAt(lunar, true)).toEqual({ text: '农历 2020年 闰四月 初一 子时', date: '2020-05-23 23' })
  expect(convert(lunar, false)).toEqual(solar)
})

it('moves a day that the month lacks to its last', () => {
  expect(birthdayAt([2001 - FIRST_YEAR, 1, 30, 0], false).date).toBe('2001-02-28')
})

it('keeps the lunar month when its year is corrected to one with or without a leap month', () => {
  // 2020 has a leap fourth month in row 4, so its fifth month stands in row 5. In 2021 the fifth
  // month is in row 4.
  const inLeapYear = [2020 - FIRST_YEAR, 5, 9, 0]
  const corrected = turn(inLeapYear, [2021 - FIRST_YEAR, 5, 9, 0], true)
  expect(birthdayAt(inLeapYear, true).text).toBe('农历 2020年 五月 初十')
  expect(birthdayAt(corrected, true).text).toBe('农历 2021年 五月 初十')
  expect(turn(corrected, [2020 - FIRST_YEAR, 4, 9, 0], true)).toEqual(inLeapYear)
})
