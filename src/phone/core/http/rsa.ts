import { bytesToHex, hexToBytes } from '@noble/ciphers/utils.js'
import { isRecord } from '@/kit/data'
import { settings } from '../settings'

/** Characters a block takes: at most 111 bytes, within the 117 that a 1024-bit key leaves beside the padding. */
const BLOCK_LENGTH = 37

const utf8 = new TextEncoder()

interface PublicKey {
  modulus: bigint
  exponent: bigint
  /** Bytes of the modulus, and so of every ciphertext. */
  size: number
}

/** The encrypted form of a request body. */
export function buildRsaParamBody(body: unknown): { rsaParam: string } {
  if (isRecord(body) && body.__encrypted && typeof body.rsaParam === 'string' && body.rsaParam) {
    return { rsaParam: body.rsaParam }
  }
  return { rsaParam: getEncryptedCode(body) }
}

/** Enciphered blocks in Base64, joined by ","; "+" is written "%2B", as the back-end expects. */
export function getEncryptedCode(value: unknown, publicKey = settings.rsaPublicKey): string {
  try {
    const key = keyOf(publicKey)
    return cut(plainText(value))
      .map((piece) => toBase64(encipher(utf8.encode(piece), key)).replaceAll('+', '%2B'))
      .join(',')
  } catch (cause) {
    throw new Error('RSA encrypt failed', { cause })
  }
}

function plainText(value: unknown): string {
  if (value === undefined || value === null) return ''
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

/** Splits a text into blocks of at most `BLOCK_LENGTH` UTF-16 units, never inside a surrogate pair. */
function cut(text: string): string[] {
  const pieces: string[] = []
  for (let start = 0; start < text.length;) {
    const isTorn = (text.codePointAt(start + BLOCK_LENGTH - 1) ?? 0) > 0xffff
    const end = start + BLOCK_LENGTH - (isTorn ? 1 : 0)
    pieces.push(text.slice(start, end))
    start = end
  }
  return pieces
}

/** PKCS#1 v1.5: 0, 2, random bytes other than 0, 0, the message. */
function encipher(message: Uint8Array, { modulus, exponent, size }: PublicKey): Uint8Array {
  const block = new Uint8Array(size)
  block[1] = 2
  block.set(randomBytes(size - message.length - 3), 2)
  block.set(message, size - message.length)
  const cipher = power(toNumber(block), exponent, modulus)
  return hexToBytes(cipher.toString(16).padStart(size * 2, '0'))
}

function randomBytes(length: number): Uint8Array {
  const bytes = crypto.getRandomValues(new Uint8Array(length))
  for (let zero = bytes.indexOf(0); zero >= 0; zero = bytes.indexOf(0)) {
    crypto.getRandomValues(bytes.subarray(zero, zero + 1))
  }
  return bytes
}

function power(base: bigint, exponent: bigint, modulus: bigint): bigint {
  let result = 1n
  for (let square = base, rest = exponent; rest > 0n; rest >>= 1n) {
    if (rest & 1n) result = (result * square) % modulus
    square = (square * square) % modulus
  }
  return result
}

let latestKey = { base64: '', key: { modulus: 0n, exponent: 0n, size: 0 } }

function keyOf(base64: string): PublicKey {
  if (latestKey.base64 !== base64) latestKey = { base64, key: readKey(base64) }
  return latestKey.key
}

/** The key's two numbers, from the DER of a SubjectPublicKeyInfo. */
function readKey(base64: string): PublicKey {
  const der = fromBase64(base64)
  let at = 0

  /** Steps into the next DER element and returns the offset of its end. */
  const enter = (tag: number): number => {
    if (der[at] !== tag) throw new Error('no public key')
    const short = der[at + 1] ?? 0
    const lengthBytes = short > 0x80 ? short - 0x80 : 0
    const length = lengthBytes ? Number(toNumber(der.subarray(at + 2, at + 2 + lengthBytes))) : short
    at += 2 + lengthBytes
    return at + length
  }
  const integer = (): bigint => {
    const end = enter(0x02)
    const number = toNumber(der.subarray(at, end))
    at = end
    return number
  }

  enter(0x30)
  at = enter(0x30)
  enter(0x03)
  at += 1
  enter(0x30)
  const modulus = integer()
  return { modulus, exponent: integer(), size: Math.ceil(modulus.toString(16).length / 2) }
}

const toNumber = (bytes: Uint8Array): bigint => BigInt(`0x${bytesToHex(bytes)}`)
/** Spreading the bytes would take longer than encrypting them. */
const toBase64 = (bytes: Uint8Array): string => btoa(Reflect.apply(String.fromCharCode, null, bytes))
const fromBase64 = (text: string): Uint8Array => Uint8Array.from(atob(text), (char) => char.charCodeAt(0))
