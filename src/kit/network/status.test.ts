/*
 * Checks that one "online" event reaches an `onReconnect` listener twice: at once, and again when
 * the settling timer has run.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { onReconnect } from './status'

it('reports a returned network again once it has had time to settle', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const retry = vi.fn()
  onReconnect(retry)
  dispatchEvent(new Event('online'))
  expect(retry).toHaveBeenCalledOnce()
  vi.runAllTimers()
  expect(retry).toHaveBeenCalledTimes(2)
})
