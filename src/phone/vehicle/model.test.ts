import { expect, it } from 'vitest'
import { fuelOf } from './model'

it.each([
  ['both', { val: 4, max: 6 }, 62, { percentage: 62, litBars: 4 }],
  ['only the bars', { val: 3, max: 6 }, undefined, { percentage: 50, litBars: 3 }],
  ['only the percentage', { val: 0, max: 8 }, 60, { percentage: 60, litBars: 5 }],
])('a vehicle that reports %s has a figure and a gauge that agree', (_, bars, reported, shown) => {
  expect(fuelOf(bars, reported)).toMatchObject(shown)
})
