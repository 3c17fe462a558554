/*
 * Checks that times are read and shown as Chinese ones wherever the phone is, with zones east and
 * west of Greenwich. One moment serves throughout: 17:30 UTC on 31 May is 01:30 on 1 June in
 * China.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { readServiceTime, serviceClock } from './serviceTime'

afterEach(() => vi.unstubAllEnvs())

it.each(['Asia/Shanghai', 'Europe/Berlin', 'America/New_York'])('reads Chinese times in %s', (zone) => {
  vi.stubEnv('TZ', zone)
  const time = Date.UTC(2026, 4, 31, 17, 30)
  expect(readServiceTime('2026-06-01 01:30:00')).toBe(time)
  expect(readServiceTime('2026/06/01 01:30:00.0')).toBe(time)
  // Midnight in China is 16:00 UTC on the day before.
  expect(readServiceTime('2026-06-01')).toBe(Date.UTC(2026, 4, 31, 16))
  expect(readServiceTime('2026-05-31T17:30:00Z')).toBe(time)
  expect(readServiceTime('--')).toBeNaN()
  const clock = serviceClock(time)
  expect([clock.getMonth() + 1, clock.getDate(), clock.getHours(), clock.getMinutes()]).toEqual([6, 1, 1, 30])
})
