import type { Call } from './frame'
import { part } from './world/world'

/** As long as the apps keep a key. */
const KEPT_MS = 3_600_000

export const outcomes = part(() => new Map<string, { at: number; outcome: Promise<unknown> }>())

/**
 * Carries out a request once, and answers a repeat with the same key as it did the first, also with a refusal. The
 * session isn't asked for: some changes end it, and their answer brings the next one.
 */
export function once(
  key: string | undefined,
  call: Pick<Call, 'world' | 'path' | 'now'>,
  carryOut: () => unknown,
): unknown {
  if (!key) return carryOut()
  const known = outcomes(call.world)
  const name = `${call.path} ${key}`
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
