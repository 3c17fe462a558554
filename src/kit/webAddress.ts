/** The absolute address if it is http or https, otherwise undefined. */
export function webAddress(address: string): string | undefined {
  // It would resolve to this document.
  if (!address) return undefined
  try {
    const { protocol, href } = new URL(address, document.baseURI)
    return protocol === 'http:' || protocol === 'https:' ? href : undefined
  } catch {
    return undefined
  }
}

/** Whether an absolute address leads to our own host, which also serves what members upload. */
export const isOurHost = (address: string): boolean => new URL(address).host === location.host
