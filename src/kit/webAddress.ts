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
