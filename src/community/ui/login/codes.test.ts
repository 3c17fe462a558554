/*
 * Runs `useCodeSender` on a fake clock, with a plain interval in place of the page's timer.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { useCodeSender } from './codes'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages', () => ({
  usePageTimer: () => ({
    every(ms: number, run: () => void) {
      const timer = setInterval(run, ms)
      return () => clearInterval(timer)
    },
  }),
}))
afterEach(() => vi.useRealTimers())

it('sends one code for a double tap, and the next one after a minute', async () => {
  vi.useFakeTimers()
  // The first request fails, which must not start the countdown; later ones succeed.
  const request = vi.fn().mockRejectedValueOnce({ code: 400, message: '发送失败' }).mockResolvedValue('')
  const sender = useCodeSender(request)

  await sender.send()
  expect(sender.isCounting).toBe(false)

  await Promise.all([sender.send(), sender.send()])
  expect(sender.count).toBe(59)
  vi.advanceTimersByTime(59_000)
  // After 59 seconds the count shows 0 but the minute isn't over, so this sends nothing: two
  // requests in all.
  await sender.send()
  expect(sender).toMatchObject({ count: 0, isCounting: true })
  expect(request).toHaveBeenCalledTimes(2)

  vi.advanceTimersByTime(1000)
  expect(sender.isCounting).toBe(false)
})
