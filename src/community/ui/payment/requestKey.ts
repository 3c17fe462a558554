import { currentKey, newRequestKey } from '@/community/core/requestKeys'
import { useUnsentText } from '../inputs/unsentText'

/**
 * The key that is sent with an order or a payout, so that the back-end carries out a repeated request only once. It is
 * stored for an hour or until `clear`, so a lost response and a reload can't lead to a second one. `name` tells what is
 * wanted.
 */
export function useRequestKey(name: string) {
  const stored = useUnsentText(`requestKey:${name}`)

  /** The key of a request whose outcome isn't known, or "". */
  const pending = (): string => currentKey(stored.value)

  return {
    pending,
    /** The pending key, or else a new one. */
    take: (): string => (stored.value = pending() || newRequestKey()),
    clear: (): void => void (stored.value = ''),
  }
}
