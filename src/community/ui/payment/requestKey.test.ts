/*
 * Checks how long a request key lasts: a second `useRequestKey` with the same name stands for the
 * reloaded page and finds the key in storage until it has expired.
 */
import { expect, it, vi } from 'vitest'
import { useRequestKey } from './requestKey'

vi.mock('../viewer', () => ({ viewerId: () => '7' }))

it('gives a retry the same key, also after a reload, and a request of the next day its own', () => {
  vi.useFakeTimers()
  const key = useRequestKey('withdrawal').take()

  vi.advanceTimersByTime(10 * 60_000)
  expect(useRequestKey('withdrawal').take()).toBe(key)

  vi.advanceTimersByTime(24 * 3_600_000)
  const next = useRequestKey('withdrawal')
  expect(next.pending()).toBe('')
  expect(next.take()).not.toBe(key)
})
