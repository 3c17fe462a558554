import { xchacha20poly1305 } from '@noble/ciphers/chacha.js'
import { bytesToHex, bytesToUtf8, hexToBytes, managedNonce, utf8ToBytes } from '@noble/ciphers/utils.js'
import { parseJson } from '@/kit/data'
import { withTimeout } from '@/kit/timeout'
import { localTexts } from './browserStorage'
import { fetchKey } from './key'

const PREFIX = 'protected:'
/** The app's start waits for IndexedDB, which in some browsers never responds. */
const OPEN_TIMEOUT_MS = 3000

interface Vault {
  /** Undefined when there is none. A caller never changes the value, which the next one gets, too. */
  read(key: string): unknown
  write(key: string, text: string): void
  remove(key: string): void
}

let vault: Vault | undefined
let opening: Promise<void> | undefined

/** Storage for secrets, encrypted at rest. Open it before the app starts; after that it is synchronous. */
export function openProtectedStorage(): Promise<void> {
  return (opening ??= openVault().then((opened) => {
    vault = opened
  }))
}

export const protectedStorage = {
  get(key: string): unknown {
    return opened().read(key) ?? ''
  },
  set(key: string, value: unknown): void {
    opened().write(key, JSON.stringify(value ?? ''))
  },
  remove(key: string): void {
    opened().remove(key)
  },
}

function opened(): Vault {
  if (!vault) throw new Error('Await openProtectedStorage() first')
  return vault
}

/** Without a non-extractable key (plain http, no IndexedDB), secrets stay in memory only. */
async function openVault(): Promise<Vault> {
  try {
    return encryptedVault(await deriveSecret(await withTimeout(fetchKey(), OPEN_TIMEOUT_MS)))
  } catch {
    return memoryVault()
  }
}

/** A change also removes the stored item, or an earlier rider's session would return at the next start. */
function memoryVault(): Vault {
  const texts = new Map<string, string>()
  return {
    read: (key) => parseJson(texts.get(key) ?? ''),
    write(key, text) {
      texts.set(key, text)
      localTexts.remove(PREFIX + key)
    },
    remove(key) {
      texts.delete(key)
      localTexts.remove(PREFIX + key)
    },
  }
}

/** The encryption secret is derived from the browser's key at every start. */
async function deriveSecret(key: CryptoKey): Promise<Uint8Array> {
  return new Uint8Array(await crypto.subtle.sign('HMAC', key, new TextEncoder().encode('protected storage')))
}

/** Encrypts synchronously, so that closing the page loses no write and all open documents read the same. */
function encryptedVault(secret: Uint8Array): Vault {
  const cipher = managedNonce(xchacha20poly1305)(secret)
  // Cached, because decrypting is slow and every request reads the session.
  const latest = new Map<string, { stored: string; value: unknown }>()
  return {
    read(key) {
      const stored = localTexts.get(PREFIX + key)
      if (!stored) return undefined
      const known = latest.get(key)
      if (stored === known?.stored) return known.value
      try {
        const value = parseJson(bytesToUtf8(cipher.decrypt(hexToBytes(stored))))
        latest.set(key, { stored, value })
        return value
      } catch {
        return undefined
      }
    },
    write: (key, text) => localTexts.set(PREFIX + key, bytesToHex(cipher.encrypt(utf8ToBytes(text)))),
    remove: (key) => localTexts.remove(PREFIX + key),
  }
}
