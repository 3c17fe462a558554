import { gcm } from '@noble/ciphers/aes.js'
import { bytesToHex, bytesToUtf8, hexToBytes, managedNonce, utf8ToBytes } from '@noble/ciphers/utils.js'
import { cipherKey } from './appConfig'

// What the back-end and the cashier's address get instead of phone numbers, passwords and orders.

const cipher = () => managedNonce(gcm)(hexToBytes(cipherKey))

/** Safe in an address; the same text gives another result every time. */
export function encrypt(text: string): string {
  return bytesToHex(cipher().encrypt(utf8ToBytes(text)))
}

/** "" for what was not enciphered with this key, or was changed since. */
export function decrypt(enciphered: string): string {
  try {
    return bytesToUtf8(cipher().decrypt(hexToBytes(enciphered)))
  } catch {
    return ''
  }
}
