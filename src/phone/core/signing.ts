import { sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/** Returns `length` random hexadecimal digits. */
export function getUuid(length: number): string {
  return bytesToHex(crypto.getRandomValues(new Uint8Array(Math.ceil(length / 2)))).slice(0, length)
}

/** SHA-1 over the sorted values and the key, without names or separators. */
export function setSign(values: object, key: string): string {
  const text = [...Object.values(values), key].map(String).sort().join('')
  return bytesToHex(sha1(utf8ToBytes(text)))
}
