import { webAddress } from '@/kit/webAddress'

/** False when the address is none of the web's: nothing happens then. */
export function goToAddress(url: string): boolean {
  const address = webAddress(url)
  if (address) location.assign(address)
  return address !== undefined
}

/** The new window can't reach ours. */
export function openWindow(url: string): boolean {
  const address = webAddress(url)
  if (address) window.open(address, '_blank', 'noopener,noreferrer')
  return address !== undefined
}

export function ownAddress(): string {
  return location.href
}
