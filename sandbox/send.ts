/*
 * Writes a reply to the HTTP response, with text and bytes as they are, streams piece by piece and
 * other values as JSON. A second way of sending breaks off on purpose, to imitate a failing
 * network.
 */
import type { ServerResponse } from 'node:http'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { Reply } from './frame'

export async function send({ body, options }: Reply, response: ServerResponse): Promise<void> {
  const isText = typeof body === 'string' || body instanceof Uint8Array
  const type = isText || isStream(body) ? 'text/html' : 'application/json'
  // The reply's own headers come last, so they can override "no-store", as the posters do to be
  // cached for a day.
  response.writeHead(options.status ?? 200, {
    'content-type': options.type ?? `${type}; charset=utf-8`,
    'cache-control': 'no-store',
    ...options.headers,
  })
  // JSON.stringify gives no text for undefined, so an absent body is sent as null.
  if (isStream(body)) await pipeline(Readable.from(body), response).catch(ignoreHangUp)
  else response.end(isText ? body : JSON.stringify(body ?? null))
}

/** A client may cancel a download at any time. */
function ignoreHangUp(reason: NodeJS.ErrnoException): void {
  if (reason.code !== 'ERR_STREAM_PREMATURE_CLOSE') throw reason
}

function isStream(body: unknown): body is AsyncIterable<string> {
  return typeof body === 'object' && body !== null && Symbol.asyncIterator in body
}

/** Sends the first half of a response and drops the connection. */
export function sendHalf({ body }: Reply, response: ServerResponse): void {
  const bytes = Buffer.from(typeof body === 'string' ? body : JSON.stringify(body ?? null))
  // The length announced is that of the whole body, which lets the client notice that the rest is
  // missing.
  response.writeHead(200, { 'content-type': 'application/json', 'content-length': bytes.length })
  // The connection is dropped only in the callback, once the first half has been written out.
  response.write(bytes.subarray(0, bytes.length / 2), () => response.destroy())
}
