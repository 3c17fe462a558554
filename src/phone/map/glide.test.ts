/*
 * Checks on a fake clock when `glide` animates and when it leaps.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { glide } from './glide'

const move = vi.fn<(place: readonly [number, number]) => void>()
const longitude = () => move.mock.lastCall?.[0][0]

beforeEach(() => {
  vi.useFakeTimers()
  move.mockClear()
})

// The second place comes 2000 ms after the first, so the glide lasts 2000 ms. Halfway it stands at
// 120.0005, and repeating the goal must not restart it.
it('is on its way until the next position is due, whatever is said twice', () => {
  const { to } = glide(move, () => 16)
  vi.advanceTimersByTime(1000)
  to([120, 30])
  expect(longitude()).toBe(120)

  vi.advanceTimersByTime(2000)
  to([120.001, 30])
  vi.advanceTimersByTime(1000)
  to([120.001, 30])
  expect(longitude()).toBeCloseTo(120.0005, 4)
  vi.advanceTimersByTime(1100)
  expect(longitude()).toBe(120.001)
})

// At zoom 12 the second move covers about 48 m, while two pixels span about 66 m.
it.each([
  ['that nobody reaches so soon', 121, 16],
  ['that lies less than two pixels away', 120.0005, 12],
])('leaps to a place %s', (_, lng, zoom) => {
  const { to } = glide(move, () => zoom)
  to([120, 30])
  to([lng, 30])
  expect(longitude()).toBe(lng)
})
