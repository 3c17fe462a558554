/*
 * Checks the tap guard against a fake clock, with page opening replaced by a promise that never
 * settles unless a test makes it fail.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { open } from '@/phone/core/routes'
import { isDvrNavLocked, navigateDvrOnce } from './navigation'

vi.mock('@/phone/core/routes', () => ({ open: vi.fn(() => new Promise(() => {})) }))

afterEach(() => void vi.useRealTimers())

test('a burst of taps opens one page, and a failed opening frees the guard', async () => {
  vi.useFakeTimers()
  const tapAfter = (ms: number, page: 'scan' | 'settings') => {
    vi.advanceTimersByTime(ms)
    return navigateDvrOnce(`/pages/dvr/${page}`)
  }
  const taps = [
    tapAfter(0, 'scan'),
    tapAfter(100, 'settings'),
    tapAfter(400, 'scan'),
    tapAfter(0, 'settings'),
  ]
  // The taps fall at 0, 100, 500 and 500 ms: the second is inside the 320 ms burst, the third
  // repeats the scan page within 1000 ms.
  expect(taps).toEqual([true, false, false, true])

  vi.mocked(open).mockRejectedValueOnce(new Error('unknown route'))
  expect(tapAfter(1200, 'settings')).toBe(true)
  // No time passes here, so only the rejection handler can have unlocked the guard.
  await vi.advanceTimersByTimeAsync(0)
  expect(isDvrNavLocked()).toBe(false)
})
