/*
 * Reads a request's fields, whether they come as a form with files, JSON, URL-encoded text or
 * enciphered in rsaParam. Only the multipart form is recognised by its content type; other text is
 * tried as JSON first. An enciphered value is deciphered block by block, joined and then parsed in
 * its turn.
 */
import { constants, privateDecrypt } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import { buffer } from 'node:stream/consumers'
import { type DataRecord, isRecord, parseJson } from '@/kit/data'
import { refuse } from './frame'
import { privateKey } from './keys'

export interface Fields {
  data: DataRecord
  /**
   * What was sent, even if it is a list or mere text, for which `data` has no fields of its own.
   */
  body: unknown
  files: File[]
  /** Whether the fields came in the clear. */
  plain: boolean
}

export async function readFields(request: IncomingMessage, query: Record<string, string>): Promise<Fields> {
  const type = request.headers['content-type'] ?? ''
  const bytes = await buffer(request)
  if (type.startsWith('multipart/form-data')) return readForm(bytes, type)
  const text = bytes.toString()
  const sent = text ? (parseJson(text) ?? Object.fromEntries(new URLSearchParams(text))) : {}
  // On equal names, the body wins over the query.
  const fields = { ...query, ...(isRecord(sent) ? sent : {}) }
  if (typeof fields.rsaParam !== 'string') {
    // A list counts as plain although it adds no fields. A request without any content doesn't, so
    // it passes where enciphering is required.
    const plain = Object.keys(fields).length > 0 || Array.isArray(sent)
    return { data: fields, body: sent, files: [], plain }
  }
  // From here on only the deciphered content counts: the query and any fields beside rsaParam are
  // dropped.
  const deciphered = decipher(fields.rsaParam)
  const body = deciphered === '' ? {} : (parseJson(deciphered) ?? deciphered)
  return { data: isRecord(body) ? body : {}, body, files: [], plain: false }
}

async function readForm(bytes: Buffer, type: string): Promise<Fields> {
  const form = await new Response(new Uint8Array(bytes), { headers: { 'content-type': type } }).formData()
  const data: DataRecord = {}
  const files: File[] = []
  form.forEach((value, name) => {
    // Of several texts with the same name the last one stays, while files are all kept, in order
    // and without their field names.
    if (typeof value === 'string') data[name] = value
    else files.push(value)
  })
  return { data, body: data, files, plain: false }
}

/** Blocks of Base64 with "+" written as "%2B", joined by commas; each holds up to 37 characters. */
function decipher(rsaParam: string): string {
  if (rsaParam === '') return ''
  try {
    // URL decoding turns "+" into a space, so spaces are changed back before the Base64 is read.
    // One bad block refuses the whole parameter.
    return rsaParam
      .split(',')
      .map((block) => decipherBlock(Buffer.from(block.replace(/%2B/gi, '+').replace(/ /g, '+'), 'base64')))
      .join('')
  } catch {
    return refuse(500, '参数解密失败')
  }
}

/** Node refuses to remove PKCS #1 v1.5 padding, so it is done here: 0, 2, non-zero random bytes, 0, the text. */
function decipherBlock(block: Buffer): string {
  const padded = privateDecrypt({ key: privateKey, padding: constants.RSA_NO_PADDING }, block)
  // The search starts after the two leading bytes, as the first is itself 0. An end below 10 means
  // fewer than 8 padding bytes, or -1 for no end at all.
  const end = padded.indexOf(0, 2)
  if (padded[0] !== 0 || padded[1] !== 2 || end < 10) throw new Error('Not padded as agreed.')
  return padded.subarray(end + 1).toString()
}
