/*
 * Checks with fake time when the indicator of `spinUntil` comes and goes. Each request takes 1000
 * ms, and a first step of 500 ms gets past the 400 ms for which the spinner holds back.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { delay } from '@/kit/delay'
import { hideLoading, isBlocked, showLoading } from '@/kit/feedback'
import { getCurrentPages } from '@/kit/pages'
import { spinUntil } from './spinner'

vi.mock('@/kit/pages', { spy: true })

beforeEach(() => {
  vi.useFakeTimers()
  // The first test ends with an indicator still on the screen.
  hideLoading()
})

it('leaves the indicator alone that the next page shows by then', async () => {
  const request = spinUntil(delay(1000))
  await vi.advanceTimersByTimeAsync(500)
  showLoading('', { mask: true })
  await vi.advanceTimersByTimeAsync(500)
  await request
  expect(isBlocked()).toBe(true)
})

it('does not spin on the page to which the member has gone back', async () => {
  // Just the first call, at the start of `spinUntil`, sees page "a". The check after 400 ms asks
  // again and finds another top page.
  vi.mocked(getCurrentPages).mockReturnValueOnce([{ route: 'a', options: {} }])
  void spinUntil(delay(1000))
  await vi.advanceTimersByTimeAsync(500)
  expect(document.querySelector('[role=progressbar]')).toBeNull()
})

it('stops spinning once another page shows', async () => {
  const pages = shallowRef([{ route: 'a', options: {} }])
  vi.mocked(getCurrentPages).mockImplementation(() => pages.value)
  const spinner = () => document.querySelector('[role=progressbar]')
  void spinUntil(delay(1000))
  await vi.advanceTimersByTimeAsync(500)
  expect(spinner()).not.toBeNull()
  pages.value = [{ route: 'b', options: {} }]
  // That makes 900 ms, so the request is still under way and only the change of page can have
  // hidden the spinner.
  await vi.advanceTimersByTimeAsync(400)
  expect(spinner()).toBeNull()
})
