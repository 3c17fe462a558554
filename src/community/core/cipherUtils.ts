import { gcm } from '@noble/ciphers/aes.js'
import { bytesToHex, bytesToUtf8, hexToBytes, managedNonce, utf8ToBytes } from '@noble/ciphers/utils.js'
import { cipherKey } from './appConfig'

// Encrypts phone numbers, passwords and orders for the back-end and for the cashier's URL.

const cipher = () => managedNonce(gcm)(hexToBytes(cipherKey))

/** The result is URL-safe, and differs on every call. */
export function encrypt(text: string): string {
  return bytesToHex(cipher().encrypt(utf8ToBytes(text)))
}

/** Returns "" if the text was encrypted with another key or has been altered. */
export function decrypt(enciphered: string): string {
  try {
    return bytesToUtf8(cipher().decrypt(hexToBytes(enciphered)))
  } catch {
    return ''
  }
}
