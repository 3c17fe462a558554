import { delay } from '@/kit/delay'
import { Refused } from './http'

const RETRY_DELAY_MS = { first: 3_000, longest: 60_000 }

/**
 * Repeats a background load that the network or a busy server has lost, for what a whole visit depends on. Ends with any
 * answer, also a refusal unless `evenRefused` is set, or when `isWanted` is false.
 */
export async function keepTrying(
  load: () => Promise<unknown>,
  isWanted: () => boolean = () => true,
  { evenRefused = false } = {},
): Promise<void> {
  for (let waitMs = RETRY_DELAY_MS.first; isWanted(); waitMs = Math.min(waitMs * 2, RETRY_DELAY_MS.longest)) {
    try {
      return void (await load())
    } catch (reason) {
      if (reason instanceof Refused && !evenRefused) return
    }
    await delay(waitMs * (0.85 + Math.random() * 0.3))
  }
}
