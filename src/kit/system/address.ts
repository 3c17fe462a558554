import { webAddress } from '@/kit/webAddress'

/** Navigates to an http(s) URL. For any other URL it does nothing and returns false. */
export function goToAddress(url: string): boolean {
  const address = webAddress(url)
  if (address) location.assign(address)
  return address !== undefined
}

/** Opens an http(s) URL in a new window that has no access to this one. */
export function openWindow(url: string): boolean {
  const address = webAddress(url)
  if (address) window.open(address, '_blank', 'noopener,noreferrer')
  return address !== undefined
}

export function ownAddress(): string {
  return location.href
}

/** Corrects the document's address before the app reads it. */
export function setOwnAddress(url: string): void {
  history.replaceState(history.state, '', url)
}
