/*
 * Checks which requests share a key. Every simulated tab is a fresh copy of the module with its
 * own memory of unanswered keys, while localStorage is common to all, so a test can tell what
 * memory keeps from what storage passes on.
 */
import { beforeEach, expect, it, vi } from 'vitest'

const HOUR_MS = 3_600_000

/** A document of its own; all share the storage. */
async function openTab() {
  // Without this the import would return the cached module, and both tabs would share one
  // `ownKeys`.
  vi.resetModules()
  const { withRequestKey } = await import('./requestKeys')
  return (amount?: number) => {
    const { url, ...request } = withRequestKey('/withdraw', amount && { amount })
    return { key: new URL(url, 'https://a.b').searchParams.get('request_key'), ...request }
  }
}

beforeEach(() => localStorage.clear())

it('gives a wish one key until it is answered, also after a reload and in a second tab', async () => {
  const [first, second] = [await openTab(), await openTab()]
  const lost = first(50)
  expect(second(60).key).not.toBe(lost.key)

  const repeat = second(50)
  expect(repeat.key).toBe(lost.key)
  expect([lost.isRepeat, repeat.isRepeat]).toEqual([false, true])
  repeat.answered()
  expect(second(50).key).not.toBe(lost.key)

  // The second tab's answer replaced the stored key, but the first tab still finds its own in
  // memory.
  const retry = first(50)
  expect(retry.key).toBe(lost.key)
  retry.answered()
  expect(first(50).key).not.toBe(lost.key)
  expect(localStorage.length && JSON.stringify({ ...localStorage })).not.toContain('amount')
})

it('takes an equal request for a new wish an hour later, or without a wish at once', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const send = await openTab()
  const { key } = send(50)
  // The clock stands still otherwise, so the key's age is exactly the limit, which already counts
  // as expired.
  vi.advanceTimersByTime(HOUR_MS)
  expect(send(50).key).not.toBe(key)
  expect(send().key).not.toBe(send().key)
  vi.useRealTimers()
})
