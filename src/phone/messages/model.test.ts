/*
 * Checks how messages are timed in the list, which vehicle a renewal picks and where a framed page
 * gets its base address.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { framedPage } from './framedPage'
import { carToRenew, listTime, readMessage } from './model'

/**
 * Months count from 0, so this is 10 March 2026, 01:00 UTC, which is 09:00 in China.
 */
const NOW = Date.UTC(2026, 2, 10, 1)

afterEach(() => {
  vi.unstubAllEnvs()
  vi.useRealTimers()
})

it.each([
  ['2026-03-10 00:05:09', '00:05:09'],
  ['2026-03-09 23:59:00', '2026-03-09'],
  [NOW, '09:00:00'],
  [null, ''],
])('lists a message of %j as %j, also abroad', (msgTime, shown) => {
  // In New York it is still the evening of 9 March, so going by the device's day would give the
  // wrong form.
  vi.stubEnv('TZ', 'America/New_York')
  vi.setSystemTime(NOW)
  expect(listTime(readMessage({ msgTime }))).toBe(shown)
})

it('renews the vehicle that the message names, otherwise the one in use', () => {
  const cars = [{ carUuid: 'a' }, { carUuid: 'b', userCarUseState: 1 }]
  const about = (carUuid: string) => readMessage({ exInfo: { carUuid } })
  expect(carToRenew(about('a'), cars)?.carUuid).toBe('a')
  expect(carToRenew(about('sold'), cars)?.carUuid).toBe('b')
  expect(carToRenew(about('sold'), [{ carUuid: 'a' }])).toBeUndefined()
})

it.each([
  ['<HEAD lang="zh"><title>', '<HEAD lang="zh">BASE<title>'],
  ['<header>No head</header>', 'BASE<header>No head</header>'],
])('gives %s a base address that cannot break out', (html, expected) => {
  // The address contains `$&`, which `replace` would expand in a plain string; the function below
  // inserts it unchanged.
  const base = '<base href="https://example.com/$&#38;&#34;&#62;&#60;script&#62;">'
  expect(framedPage(html, 'https://example.com/$&"><script>', 'key')).toContain(
    expected.replace('BASE', () => base),
  )
})
