import { useUnsentText } from '../inputs/unsentText'

/** A later request is a new wish, even if it equals one whose outcome never came. */
const VALID_MS = 3_600_000

/**
 * The key that is sent with an order or a payout, so that the back-end carries out a repeated request only once. It is
 * stored for an hour or until `clear`, so a lost response and a reload can't lead to a second one. `name` tells what is
 * wanted.
 */
export function useRequestKey(name: string) {
  const stored = useUnsentText(`requestKey:${name}`)

  /** The key of a request whose outcome isn't known, or "". It begins with the time at which it was made. */
  const pending = (): string => (Date.now() - parseInt(stored.value) < VALID_MS ? stored.value : '')
  const make = (): string => [Date.now(), ...crypto.getRandomValues(new Uint32Array(2))].join('-')

  return {
    pending,
    /** The pending key, or else a new one. */
    take: (): string => (stored.value = pending() || make()),
    clear: (): void => void (stored.value = ''),
  }
}
