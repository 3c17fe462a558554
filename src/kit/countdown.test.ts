/*
 * Checks the countdown against a fake clock that can be moved apart from its timers.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useCountdown } from './countdown'

it('counts by the clock, at one pace however often it starts, and ends with its page', () => {
  vi.useFakeTimers()
  const page = effectScope()
  const countdown = page.run(() => useCountdown()) ?? expect.fail()
  countdown.start()
  countdown.start()
  vi.advanceTimersByTime(1000)
  expect(countdown.left.value).toBe(59)
  // The jump fires no timer, but the next tick sees 1 + 30 + 1 seconds gone: 60 - 32 = 28.
  vi.setSystemTime(Date.now() + 30_000)
  vi.advanceTimersByTime(1000)
  expect(countdown.left.value).toBe(28)
  vi.advanceTimersByTime(28_000)
  expect(countdown.isCounting.value).toBe(false)
  countdown.start()
  // Nearly an hour's difference in either direction exceeds the 60 seconds, so the next tick ends
  // the count.
  vi.setSystemTime(Date.now() - 3_600_000)
  vi.advanceTimersByTime(1000)
  expect(countdown.isCounting.value).toBe(false)
  countdown.start()
  page.stop()
  expect(vi.getTimerCount()).toBe(0)
  vi.useRealTimers()
})
