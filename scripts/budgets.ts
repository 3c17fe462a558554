import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import { gzipSync } from 'node:zlib'
import { normalizePath } from 'vite'

/** What a document may load before its first page can be used, in KB after gzip. */
const LIMITS_KB = { js: 150, css: 30 }
/** What any other page may ask for when it first opens, since a browser fetches only a few files at a time. */
const MOST_FILES = 10

/** Each document with the page that it opens first. */
const documents = [
  { html: 'index.html', pages: 'src/phone', firstPage: 'pages/home/userCar/userCar' },
  { html: 'hybrid/html/cmty/index.html', pages: 'src/community', firstPage: 'pages/index/index' },
]

interface Chunk {
  file: string
  imports?: string[]
  css?: string[]
}

const dist = process.env.DIST || 'dist'
const chunks: Record<string, Chunk> = JSON.parse(readFileSync(join(dist, '.vite/manifest.json'), 'utf8'))

/** The module that a route names in one of the page tables; the phone's first page is part of the app. */
function moduleOf(folder: string, route: string): string | undefined {
  const tables = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  for (const table of tables.filter((name) => /[pP]ages\.ts$/.test(name))) {
    const path = join(folder, table)
    const [, entry = ''] = readFileSync(path, 'utf8').split(`'${route}'`)
    const module = /^[^}]*?import\('([^']+)'\)/.exec(entry)?.[1]
    if (module) return normalizePath(relative('.', join(dirname(path), module)))
  }
  return undefined
}

/** The scripts and style sheets that the HTML links to. */
function startFiles(html: string): string[] {
  const names = readFileSync(join(dist, html), 'utf8').matchAll(/(?:src|href)="([^"]+\.(?:js|css))"/g)
  return [...names].map(([, name = '']) => normalizePath(join(dirname(html), name)))
}

function filesOf(name: string, known: Set<string>): Set<string> {
  const chunk = chunks[name]
  if (!chunk || known.has(chunk.file)) return known
  known.add(chunk.file)
  chunk.css?.forEach((file) => known.add(file))
  chunk.imports?.forEach((next) => filesOf(next, known))
  return known
}

let isOver = false
const loaded = new Set<string>()
for (const { html, pages, firstPage } of documents) {
  const page = moduleOf(pages, firstPage)
  const files = [...filesOf(page ?? '', new Set(startFiles(html)))]
  files.forEach((file) => loaded.add(file))
  for (const [kind, limit] of Object.entries(LIMITS_KB)) {
    const sizes = files
      .filter((file) => file.endsWith(`.${kind}`))
      .map((file) => gzipSync(readFileSync(join(dist, file))).length)
    const size = sizes.reduce((sum, bytes) => sum + bytes, 0) / 1024
    isOver ||= size > limit
    const name = page ? `${html} with ${page}` : html
    console.log(`${size > limit ? '✗' : '✓'} ${name}: ${size.toFixed(1)} of ${limit} KB ${kind}`)
  }
}

// The community opens in the phone app, so both documents' files are there by then.
const counts = Object.keys(chunks)
  .filter((name) => name.endsWith('Page.vue'))
  .map((page) => ({ page, count: [...filesOf(page, new Set())].filter((file) => !loaded.has(file)).length }))
  .sort((one, other) => other.count - one.count)
const most = counts[0]?.count ?? 0
isOver ||= most > MOST_FILES
const average = counts.reduce((sum, { count }) => sum + count, 0) / counts.length
console.log(
  `${most > MOST_FILES ? '✗' : '✓'} ${counts.length} pages: up to ${most} of ${MOST_FILES} files (${counts[0]?.page}), ${average.toFixed(1)} on average`,
)
if (isOver) process.exitCode = 1
