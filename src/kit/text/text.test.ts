/*
 * Checks how a text's placeholders, plurals and language work together with the values put into
 * it.
 */
import { expect, it } from 'vitest'
import { addTexts, setLanguage, t } from '.'

it('shows a text in the chosen language, with its values', () => {
  addTexts({ 'app.appTip95/avatar': ['联系 a@b.c | {num} 次', 'Mail a@b.c | {num} times'] })
  expect(t('app.appTip95/avatar', { num: 3 })).toBe('联系 a@b.c | 3 次')
  setLanguage('en-US')
  expect(t('app.appTip95/avatar')).toBe('Mail a@b.c | {num} times')
  // An unknown key comes back untouched, so its "(s)" is no plural.
  expect(t('Tom(s)')).toBe('Tom(s)')
  addTexts({ 'app.rides': ['{count} 次', '{count} ride(s)'] })
  expect([1, 2].map((count) => t('app.rides', { count }))).toEqual(['1 ride', '2 rides'])
})

it.each([
  ['Tom(s)', 'Tom(s)'],
  ['\u202e山路\u202c', '山路'],
  ['\u2067Alps\u2069', 'Alps'],
])("shows a person's own words %j as %j", (name, shown) => {
  // Plurals are settled before the values go in. In the other order, a count of 2 would turn
  // "Tom(s)" into "Toms".
  addTexts({ 'app.pay': ['{name}：¥12.99', '{name}: ¥12.99 for {count} ride(s)'] })
  setLanguage('en-US')
  expect(t('app.pay', { name, count: 2 })).toBe(`${shown}: ¥12.99 for 2 rides`)
})
