import { expect, it, vi } from 'vitest'
import { delay } from '@/kit/delay'
import { isBlocked, showLoading } from '@/kit/feedback'
import { spinUntil } from './spinner'

it('leaves the indicator alone that the next page shows by then', async () => {
  vi.useFakeTimers()
  const request = spinUntil(delay(1000))
  await vi.advanceTimersByTimeAsync(500)
  showLoading('', { mask: true })
  await vi.advanceTimersByTimeAsync(500)
  await request
  expect(isBlocked()).toBe(true)
})
