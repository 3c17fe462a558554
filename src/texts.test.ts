import { readdirSync, readFileSync } from 'node:fs'
import { join, sep } from 'node:path'
import { describe, expect, it, vi } from 'vitest'
import { addTexts } from '@/kit/text'

vi.mock('@/kit/text')

const tables = import.meta.glob('./**/texts.ts')
// Read, not imported: knip would count every imported file as used.
const sources = readdirSync(import.meta.dirname, { recursive: true, encoding: 'utf8' })
  .map((path) => `./${path.replaceAll(sep, '/')}`)
  .filter((file) => /\.(ts|vue)$/.test(file) && !/\.test\.ts$|\/texts(\.ts$|\/)/.test(file))
  .map((file) => ({ file, source: readFileSync(join(import.meta.dirname, file), 'utf8') }))

const definitions: { key: string; folder: string; languages: readonly string[] }[] = []
for (const [file, load] of Object.entries(tables)) {
  const folder = file.replace('texts.ts', '')
  vi.mocked(addTexts).mockImplementation((texts) => {
    for (const [key, languages] of Object.entries(texts)) definitions.push({ key, folder, languages })
  })
  await load()
}

/** Folders whose texts every file of an app may use. All others load with their own code only. */
const SHARED = /^\.\/(kit\/.*|\w+\/(app|core|store|ui)\/)$/
/** `t('key')`, and a page's title. */
const CERTAIN_KEY = /(?:\bt\(\s*'|\btitle: '(?=[a-z]\w*\.))([^']+)'(?=\s*[,)}])/g
/** A key that is kept in a table and translated elsewhere, if its group is one that has texts. */
const POSSIBLE_KEY = /'(\w+\.[\w./-]+)'/g
/** A key that is pieced together, such as `order.${state}`. */
const KEY_TEMPLATE = /`(\w+\.[\w./-]*\$\{[^`]*)`/g

const find = (pattern: RegExp, source: string) => [...source.matchAll(pattern)].map(([, key = '']) => key)
const groupOf = (key: string) => key.split('.')[0]
const placeholders = (text: string) => [...new Set(find(/\{\s*([^{}\s]+)\s*\}/g, text))].sort().join()

describe.each(['phone', 'community'])('the texts of the %s app', (app) => {
  const belongsToApp = (path: string) => path.startsWith(`./${app}/`) || path.startsWith('./kit/')
  const defined = definitions.filter(({ folder }) => belongsToApp(folder))
  const folders = new Map(defined.map(({ key, folder }) => [key, folder]))
  const groups = new Set(defined.map(({ key }) => groupOf(key)))

  it('are defined where the file that uses them can reach them', () => {
    const uses = sources
      .filter(({ file }) => belongsToApp(file))
      .flatMap(({ file, source }) => {
        const possible = file.startsWith('./kit/') ? [] : find(POSSIBLE_KEY, source)
        const keys = [...find(CERTAIN_KEY, source), ...possible.filter((key) => groups.has(groupOf(key)))]
        return [...new Set(keys)].map((key) => ({ file, key, folder: folders.get(key) }))
      })
    const unreachable = uses
      .filter(({ file, folder }) => !folder || !(file.startsWith(folder) || SHARED.test(folder)))
      .map(({ file, key, folder }) => `${file} uses ${key}, defined in ${folder ?? 'no table'}`)
    expect(uses).not.toEqual([])
    expect(unreachable).toEqual([])
  })

  it('are defined once', () => {
    const keys = defined.map(({ key }) => key)
    expect(keys.filter((key, index) => keys.indexOf(key) !== index)).toEqual([])
  })

  it('have the same placeholders in both languages', () => {
    expect(defined.filter(({ languages }) => new Set(languages.map(placeholders)).size > 1)).toEqual([])
  })
})

// A key that is pieced together counts as a use of every key that it could become.
it.each(['phone', 'community', 'kit'])('has no text in %s that nothing uses', (owner) => {
  const code = sources
    .filter(({ file }) => owner === 'kit' || file.startsWith(`./${owner}/`))
    .map(({ source }) => source)
    .join('\n')
  const named = new Set(find(/['"]([^'"\s]+)(?=['"])/g, code))
  const templates = find(KEY_TEMPLATE, code).map((template) => {
    const fixedParts = template.split(/\$\{.*?\}/).map((part) => part.replace(/\W/g, '\\$&'))
    return new RegExp(`^${fixedParts.join('.*')}$`)
  })
  const unused = definitions
    .filter(({ folder }) => folder.startsWith(`./${owner}/`))
    .filter(({ key }) => !named.has(key) && !templates.some((template) => template.test(key)))
  expect(unused.map(({ key, folder }) => `${key} in ${folder}`)).toEqual([])
})
