/*
 * Checks that the wheels made from a text, read back as text, give a date that exists and lies
 * within the limits.
 */
import { expect, it } from 'vitest'
import { type DateFormat, dateText, dateWheels } from './dateWheels'

// Parts are limited from the year down: 1899-05-09 becomes 1900-05-09, not the minimum 1900-01-01,
// since May 9 is allowed in 1900.
it.each<[DateFormat, string, string, string, string]>([
  ['yyyy-MM-dd', '2023-02-31', '1900-01-01', '2026-12-31', '2023-02-28'],
  ['yyyy-MM-dd', '2024-02-31', '1900-01-01', '2026-12-31', '2024-02-29'],
  ['yyyy-MM-dd', '1899-05-09', '1900-01-01', '2026-12-31', '1900-05-09'],
  ['yyyy-MM-dd', '2026-12-31', '2020-03-15', '2026-06-20', '2026-06-20'],
  ['yyyy-MM-dd', '2020-01-02', '2020-03-15', '2026-06-20', '2020-03-15'],
  ['yyyy-MM', '2024-5', '1900-01', '2026-12', '2024-05'],
  ['yyyy', '2024', '1900', '2026', '2024'],
  ['yyyy-MM-dd HH:mm', '2026-06-20 18:40', '2020-01-01 00:00', '2026-06-20 18:30', '2026-06-20 18:30'],
  ['HH:mm', '07:05', '00:00', '23:59', '07:05'],
])('%s: %s between %s and %s is %s', (format, text, min, max, shown) => {
  const wheels = dateWheels(format, text, min, max)
  expect(
    dateText(
      format,
      wheels.map(({ value }) => value),
    ),
  ).toBe(shown)
})
