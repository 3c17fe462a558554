/** Sent with an order or a payout, so that the back-end carries out a repeated request only once. */
export const newRequestKey = (): string => crypto.getRandomValues(new Uint32Array(3)).join('-')
