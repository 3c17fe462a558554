/*
 * Runs two like animations on fake timers and checks that starting the second resets the first.
 */
import { expect, it, vi } from 'vitest'
import { likeAnimation } from './likeAnimation'

it('leaves no button standing askew when another one is liked', () => {
  vi.useFakeTimers()
  const [first, second] = [vi.fn(), vi.fn()]
  likeAnimation(first)
  // 200 ms is 10 of 40 steps, a quarter turn: the sine is 1, so -15 degrees, and the scale is 1 +
  // 0.4 / 2 = 1.2.
  vi.advanceTimersByTime(200)
  expect(first).toHaveBeenLastCalledWith({
    transform: expect.stringMatching(/^rotate\(-15deg\) scale\(1\.2\d*\)$/),
  })
  likeAnimation(second)
  expect(first).toHaveBeenLastCalledWith({})
  vi.advanceTimersByTime(800)
  expect(second).toHaveBeenLastCalledWith({})
  expect(vi.getTimerCount()).toBe(0)
  vi.useRealTimers()
})
