/*
 * Checks coordinate validation, distances and the choice of map scale. Points that differ only in
 * latitude keep the scale cases easy to compute.
 */
import { expect, it } from 'vitest'
import { calcZoom, distance, isValidLngLat } from './geo'

it.each([
  [180, -90, true],
  ['121.47', '31.23', true],
  ['', '', true],
  [181, 0, false],
  [0, 90.1, false],
  [null, 30, false],
  ['east', 30, false],
])('tells whether %s, %s is a place', (longitude, latitude, isPlace) =>
  expect(isValidLngLat(longitude, latitude)).toBe(isPlace),
)

it('measures along the globe', () => {
  const [shanghai, hangzhou] = [
    [121.4737, 31.2304],
    [120.1551, 30.2741],
  ] as const
  expect(distance(shanghai, hangzhou)).toBeCloseTo(164.5, 0)
  expect(distance([0, 0], [180, 0], { units: 'meters' })).toBeCloseTo(Math.PI * 6_371_008.8, 3)
})

/**
 * The latitude difference that spans 50 m. A scale's span must be greater than the distance, so
 * exactly 50 m skips scale 17 and gets 16.
 */
const METRES_50 = (50 / 6_371_008.8) * (180 / Math.PI)

it.each([
  [0.0002, 17],
  [METRES_50, 16],
  [0.027, 11],
  [60, 2],
])('fits points %d degrees apart at scale %d', (degrees, scale) => {
  const points = [
    { longitude: 120, latitude: 30 },
    { longitude: '120', latitude: 30 + degrees },
  ]
  expect(calcZoom(points)).toEqual({ longitude: 120, latitude: expect.closeTo(30 + degrees / 2), scale })
})
