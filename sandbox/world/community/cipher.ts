import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto'
import { communityKey } from '../../keys'

// What the community's pages encipher: AES-256-GCM with the nonce in front and the tag behind, in hexadecimal digits.

const METHOD = 'aes-256-gcm'
const NONCE = 12
const TAG = 16
const key = Buffer.from(communityKey, 'hex')

/** Undefined for a text that was not enciphered with the shared key. */
export function decipher(text: string): string | undefined {
  const bytes = Buffer.from(text, 'hex')
  if (bytes.length < NONCE + TAG) return undefined
  const cipher = createDecipheriv(METHOD, key, bytes.subarray(0, NONCE))
  cipher.setAuthTag(bytes.subarray(-TAG))
  try {
    return Buffer.concat([cipher.update(bytes.subarray(NONCE, -TAG)), cipher.final()]).toString()
  } catch {
    return undefined
  }
}

export function encipher(text: string): string {
  const nonce = randomBytes(NONCE)
  const cipher = createCipheriv(METHOD, key, nonce)
  return Buffer.concat([nonce, cipher.update(text, 'utf8'), cipher.final(), cipher.getAuthTag()]).toString(
    'hex',
  )
}
