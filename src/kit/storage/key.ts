import { createStore, get, update } from 'idb-keyval'

declare global {
  interface Window {
    protectedStorageKey?: Promise<CryptoKey>
  }
}

/**
 * The browser's key to the protected storage. The window holds it, because a document fetches it by a script of its own
 * while the app's is still on its way.
 */
export function fetchKey(): Promise<CryptoKey> {
  return (window.protectedStorageKey ??= browserKey())
}

/** A non-extractable key kept in IndexedDB. */
async function browserKey(): Promise<CryptoKey> {
  const keys = createStore('protected', 'keys')
  const known = await get<CryptoKey>('key', keys)
  if (known) return known

  let key = await crypto.subtle.generateKey({ name: 'HMAC', hash: 'SHA-256' }, false, ['sign'])
  // Another document may have been faster: the first key wins.
  await update<CryptoKey>('key', (first) => (key = first ?? key), keys)
  return key
}
