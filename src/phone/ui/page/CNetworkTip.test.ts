/*
 * Steps a fake clock through a lost and a regained connection, with `fetch` stubbed to answer or
 * reject.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { setNetworkStatus } from '@/kit/network'
import { texts } from '@/kit/text'
import CNetworkTip from './CNetworkTip.vue'

afterEach(() => vi.useRealTimers())

it('shows while the back-end is out of reach, and asks again until it answers', async () => {
  vi.useFakeTimers()
  let isReachable = true
  // A status of 500 still counts as reachable; only a rejection means that the back-end is out of
  // reach.
  const send = vi.fn(async () =>
    isReachable ? new Response('', { status: 500 }) : Promise.reject(new Error()),
  )
  vi.stubGlobal('fetch', send)
  const tip = mount(CNetworkTip, { global: { plugins: [texts] } })
  const shownAfter = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms)
    return tip.find('[role=status]').exists()
  }
  expect(await shownAfter(10)).toBe(false)

  isReachable = false
  setNetworkStatus({ isConnected: false, networkType: 'none' })
  expect(await shownAfter(10)).toBe(true)
  isReachable = true
  // The tip is still there 9010 ms after the loss and gone at 10010 ms, so the successful retry
  // falls in between.
  expect(await shownAfter(9000)).toBe(true)
  expect(await shownAfter(1000)).toBe(false)

  isReachable = false
  setNetworkStatus(undefined)
  await shownAfter(10)
  tip.unmount()
  // Forgets the earlier probes, so that a retry surviving the unmount would be the only call
  // counted.
  send.mockClear()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(send).not.toHaveBeenCalled()
})
