import type { RiderCall } from './frame'
import { part } from './world/world'

const answered = part(() => new Map<string, unknown>())

/** Carries out a request once, and answers a repeat with the same key as it did the first. A refusal isn't kept. */
export function once(
  key: string | undefined,
  call: RiderCall,
  answer: (call: RiderCall) => unknown,
): unknown {
  if (!key) return answer(call)
  const known = answered(call.world)
  const name = [call.rider.userId, call.path, key].join(' ')
  if (!known.has(name)) known.set(name, answer(call))
  return known.get(name)
}
