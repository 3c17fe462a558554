/*
 * Pins down what callers rely on from the helpers in `./base`: date ranges, sizes, versions, the
 * password rule, signatures and ids. The clock is faked before each test, so the date tests can
 * choose their own today, and the texts are registered once because `formatDate` answers in words.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { addTexts } from '@/kit/text'
import {
  compareVersion,
  convertBytesToSize,
  formatDate,
  formatTimeZone,
  formRules,
  getDateByTime,
  getStartEndTimeByNum,
  getUuid,
  isDateString,
  quickTimeChangeByVal,
  setSign,
} from './base'
import texts from './texts'

addTexts(texts)
beforeEach(() => void vi.useFakeTimers())

describe('dates', () => {
  // 2024-03-03 is a Sunday and still belongs to the week that began on Monday 02-26. `recently7`
  // stops at yesterday, whereas `recently365` includes today and so covers 366 days.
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
    // Just after midnight, 23:59:59 is only some ten minutes ago but must read as yesterday:
    // calendar days count, not elapsed hours.
    vi.setSystemTime(getDateByTime('2024-03-01 00:10:00'))
    expect(formatDate(time)).toBe(text)
  })

  it('knows the calendar', () => {
    expect(getStartEndTimeByNum(-1, 'day', '2024-03-01')).toBe('2024-02-29')
    expect(formatTimeZone(Date.UTC(2024, 1, 29, 20), 8, 'YYYY-MM-DD HH:mm')).toBe('2024-03-01 04:00')
    expect(['2024-02-29', '2023-02-29', '2024-04-31', 'soon'].map(isDateString)).toEqual([
      true,
      false,
      false,
      false,
    ])
  })
})

// GB is the largest unit, so 5 * 1024 GB stays 5120 GB.
it.each([
  [0, '0 B'],
  [1023, '1023 B'],
  [1536, '1.5 KB'],
  [1024 ** 2, '1 MB'],
  [5 * 1024 ** 4, '5120 GB'],
])('writes %d bytes as %s', (bytes, size) => expect(convertBytesToSize(bytes)).toBe(size))

// Parts compare as numbers, so 10 beats 9, and a missing part counts as 0. A part that is no
// number decides nothing: "1.x" equals "1.2".
it.each([
  ['1.10', '1.9', 1],
  ['2.0', '2', 0],
  ['1.2.0.1', '1.2', 1],
  ['1.2', '1.10', -1],
  ['1.x', '1.2', 0],
] as const)('compares version %s with %s', (first, second, order) =>
  expect(compareVersion(first, second)).toBe(order),
)

// Letters alone fail, and digits pass with a symbol instead of letters. Seven characters are too
// few and 17 too many; the last two rows fail for the space and the Chinese characters, not for
// their length.
it.each([
  ['abcd1234', true],
  ['12345678,', true],
  ['abcdefgh', false],
  ['abc1234', false],
  ['abcdefgh123456789', false],
  ['abcd 1234', false],
  ['密码abcd1234', false],
])('judges the password "%s"', (password, isFit) =>
  expect(formRules('verifyNumABCTesu', password)).toBe(isFit),
)

it('signs the values whatever their order, and leaves them alone', () => {
  // The signed parts stand in the string order of the values, with the key among them. By property
  // name, `dmsKey` would have come first.
  const values = { size: 2000000, status: '2', dmsKey: 'tspService' }
  // sha1('2' + '2000000' + 'key' + 'tspService')
  expect(setSign(values, 'key')).toBe('dc84c667942f7da013e702c707ff52c298b185dc')
  // The number and the string have swapped places as well, so a value must be signed by its text,
  // whatever its type.
  expect(setSign({ dmsKey: 'tspService', status: 2, size: '2000000' }, 'key')).toBe(setSign(values, 'key'))
  expect(Object.keys(values)).toHaveLength(3)
})

it('draws ids of the wanted length', () => {
  expect(getUuid(7)).toMatch(/^[0-9a-f]{7}$/)
  expect(getUuid(32)).not.toBe(getUuid(32))
})
