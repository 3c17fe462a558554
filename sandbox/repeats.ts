import type { Call } from './frame'
import { part } from './world/world'

/** As long as the apps keep a key. */
const KEPT_MS = 3_600_000

const outcomes = part(() => new Map<string, { at: number; outcome: Promise<unknown> }>())

/** Carries out a request once, and answers a repeat with the same key as it did the first, also with a refusal. */
export function once(key: string | undefined, call: Call, carryOut: () => unknown): unknown {
  if (!key) return carryOut()
  const known = outcomes(call.world)
  const name = [call.rider?.userId, call.path, key].join(' ')
  const first = known.get(name)
  if (first) return first.outcome

  for (const [old, { at }] of known) {
    if (call.now - at < KEPT_MS) break
    known.delete(old)
  }
  const outcome = (async () => carryOut())()
  known.set(name, { at: call.now, outcome })
  return outcome
}
