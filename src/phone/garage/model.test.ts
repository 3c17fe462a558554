/*
 * Pins down the garage's pure helpers: the tone of a service, the day on which it ends, the
 * maintenance state, the grouping of models into series and the splitting of a model's name. None
 * of them needs a page or the back-end. The import of the texts matters, because maintenanceState
 * compares its input with the registered labels.
 */
import { expect, it } from 'vitest'
import { setLanguage } from '@/kit/text'
import { maintenanceState, modelTitles, seriesOf, serviceEndDate, serviceTone } from './model'
import './texts'

it.each([
  [undefined, undefined],
  [31, undefined],
  [30, 'warning'],
  [7, 'error'],
  [0, 'error'],
])('colours a service with %s days left: %s', (days, tone) => {
  expect(serviceTone(days)).toBe(tone)
})

// All three inputs name one day. The last is a second before midnight at +08:00, so a clock read
// one hour further east would already show the 29th.
it.each(['2026-12-28 23:59:59', '2026-12-28', String(Date.parse('2026-12-28T23:59:59+08:00'))])(
  'shows the day on which a service ends at %s',
  (end) => expect(serviceEndDate(end)).toBe('2026.12.28'),
)

// The first row is Chinese although the reader's language is English: both wordings have to match.
it.each([
  ['即将到期', 'soon'],
  ['Due soon', 'soon'],
  ['Due', 'due'],
  ['Booked', undefined],
])('knows the maintenance state "%s" for an English reader', (text, name) => {
  setLanguage('en-US')
  expect(maintenanceState(text)?.name).toBe(name)
})

it('finds each model’s series through its group, and leaves out a model without one', () => {
  const row = (modelId: string, modelLevel: number, modelParent = '') => ({
    modelId,
    modelName: modelId,
    modelLevel,
    modelParent,
  })
  // gale reaches street through mid. The parent of stray is no group in the rows, so it finds no
  // series and drops out.
  const rows = [
    row('gale', 1, 'mid'),
    row('stray', 1, 'gone'),
    row('mid', 2, 'street'),
    row('rally', 3),
    row('street', 3),
  ]
  expect(seriesOf(rows)).toEqual([
    { name: 'rally', models: [] },
    { name: 'street', models: [rows[0]] },
  ])
})

it.each([
  ['岚峰 追风 500', '追风', '500'],
  ['岚峰 追风', '追风', ''],
  ['', '-', '-'],
])('splits the name "%s"', (name, title, subtitle) => {
  expect(modelTitles(name)).toEqual({ title, subtitle })
})
