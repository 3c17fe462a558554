import { beforeEach, expect, it, vi } from 'vitest'
import { glide } from './glide'

const move = vi.fn<(place: readonly [number, number]) => void>()
const longitude = () => move.mock.lastCall?.[0][0]

beforeEach(() => {
  vi.useFakeTimers()
  move.mockClear()
})

it('is on its way until the next position is due, whatever is said twice', () => {
  const { to } = glide(move)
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

it('leaps to a place that nobody reaches so soon', () => {
  const { to } = glide(move)
  to([120, 30])
  to([121, 30])
  expect(longitude()).toBe(121)
})
