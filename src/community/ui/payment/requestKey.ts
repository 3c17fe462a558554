import { useUnsentText } from '../inputs/unsentText'

/**
 * The key that is sent with an order or a payout, so that the back-end carries out a repeated request only once. It is
 * stored until `clear`, so a lost response and a reload can't lead to a second one. `name` tells what is wanted.
 */
export function useRequestKey(name: string) {
  const stored = useUnsentText(`requestKey:${name}`)
  return {
    /** The key of a request whose outcome isn't known, or "". */
    pending: (): string => stored.value,
    /** The pending key, or else a new one. */
    take: (): string => (stored.value ||= crypto.getRandomValues(new Uint32Array(3)).join('-')),
    clear: (): void => void (stored.value = ''),
  }
}
