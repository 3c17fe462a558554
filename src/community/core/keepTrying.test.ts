/*
 * Checks when repeated loading stops: at success, at a refusal, or when the caller no longer wants
 * it. Each case queues the reasons its load throws, and the load succeeds once they run out.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Refused } from './http'
import { keepTrying } from './keepTrying'

const refusal = new Refused({
  statusCode: 200,
  header: {},
  config: { url: '' },
  data: { code: 400, msg: 'error', data: {} },
})
const lost = { code: 0, message: '' }

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  ['repeats a lost load until it succeeds', [lost, lost], Infinity, 3],
  ['takes a refusal for an answer', [refusal], Infinity, 1],
  ['repeats what is never refused for good', [refusal, lost], Infinity, 3, true],
  ['ends with the wish', [lost, lost, lost], 2, 2],
])('%s', async (_, failures, wanted, loads, evenRefused = false) => {
  const load = vi.fn(async () => {
    const reason = failures.shift()
    if (reason) throw reason
  })
  void keepTrying(load, () => load.mock.calls.length < wanted, { evenRefused })
  // Two retries wait about 3 and 6 seconds, at most 10.35 with the random spread, so ten minutes
  // covers them.
  await vi.advanceTimersByTimeAsync(600_000)
  expect(load).toHaveBeenCalledTimes(loads)
})
