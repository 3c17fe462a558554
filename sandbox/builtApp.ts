/*
 * Answers requests with files from one folder on disk. A request's path is turned into a file,
 * which must exist and lie inside the folder; after that the answer is a 304 if the browser's copy
 * is current, compressed bytes if type and browser allow, or else the plain file as a stream.
 * Compressed bytes stay in a map for as long as the handler lives.
 */
import { createReadStream } from 'node:fs'
import { readFile, stat } from 'node:fs/promises'
import { extname, join, resolve, sep } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import type { Handler } from './server'

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.gif': 'image/gif',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
  '.mp4': 'video/mp4',
  '.pdf': 'application/pdf',
  '.wasm': 'application/wasm',
}
const COMPRESSED_TYPES = new Set(['.html', '.js', '.css', '.json', '.svg', '.wasm'])

/** What every web server must send with the app, see the README. */
const SAFETY_HEADERS = {
  'content-security-policy': "frame-ancestors 'self'",
  'x-content-type-options': 'nosniff',
  'referrer-policy': 'strict-origin-when-cross-origin',
}

/** Serves the built app as a web server would: with content types, compression, and hashed files cached for ever. */
export function builtApp(): Handler {
  // Read once, when the handler is made, so `DIST` must be set before that.
  const folder = resolve(process.env.DIST || 'dist')
  // Holds promises, not bytes, so requests that arrive during a compression share it.
  const compressed = new Map<string, Promise<Buffer>>()

  return async (request, response) => {
    // Decoding can bring out new slashes and dots, so the folder check has to come after it, on
    // the joined path.
    const path = decodeURIComponent(new URL(request.url ?? '/', 'http://app').pathname)
    let file = join(folder, path)
    const found = await stat(file).catch(() => undefined)
    if (found?.isDirectory()) file = join(file, 'index.html')
    // Asked again because the file may now be the folder's `index.html`, which need not exist.
    const state = await stat(file).catch(() => undefined)
    // `join` has resolved any `..` by now. The separator matters: `/x/dist-private/a` starts with
    // `/x/dist`, but not with `/x/dist/`.
    if (!state || !file.startsWith(folder + sep)) {
      response.writeHead(404, { ...SAFETY_HEADERS, 'content-type': 'text/plain; charset=utf-8' })
      response.end(path === '/' ? 'The app is not built yet: npm run build' : 'Not found')
      return
    }

    const type = extname(file)
    // Changes with the file's size or time. A size of 1296 bytes, for example, is written `100` in
    // base 36.
    const tag = `"${state.size.toString(36)}-${state.mtimeMs.toString(36)}"`
    const headers: Record<string, string> = {
      ...SAFETY_HEADERS,
      'content-type': TYPES[type] ?? 'application/octet-stream',
      'cache-control': path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
      etag: tag,
    }
    if (request.headers['if-none-match'] === tag) {
      response.writeHead(304, headers)
      response.end()
      return
    }
    // A missing header becomes the text `undefined`, which contains neither name, so the file goes
    // out plain.
    const accepted = String(request.headers['accept-encoding'])
    const encoding = ['br', 'gzip'].find((name) => accepted.includes(name))
    if (encoding && COMPRESSED_TYPES.has(type)) {
      // With the tag in the key, a rebuilt file is compressed anew and not answered with its old
      // bytes.
      const key = `${encoding} ${file} ${tag}`
      const bytes = compressed.get(key) ?? compress(file, encoding)
      compressed.set(key, bytes)
      response.writeHead(200, { ...headers, 'content-encoding': encoding, vary: 'origin, accept-encoding' })
      response.end(await bytes)
      return
    }
    response.writeHead(200, { ...headers, 'content-length': String(state.size) })
    createReadStream(file).pipe(response)
  }
}

async function compress(file: string, encoding: string): Promise<Buffer> {
  const bytes = await readFile(file)
  if (encoding === 'gzip') return promisify(gzip)(bytes)
  // Brotli's default quality is 11, which is far slower for a response that someone waits for.
  return promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 6 } })
}
