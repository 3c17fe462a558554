/** A later request is a new wish, even if it equals one whose outcome never came. */
const VALID_MS = 3_600_000

/** The key by which the back-end recognises a repeated request. It begins with the time at which it was made. */
export const newRequestKey = (): string =>
  [Date.now(), ...crypto.getRandomValues(new Uint32Array(2))].join('-')

/** Returns "" for a key that is no longer valid. */
export const currentKey = (key = ''): string => (Date.now() - parseInt(key) < VALID_MS ? key : '')
