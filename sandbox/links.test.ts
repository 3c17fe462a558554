import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { loadFeatures } from './features'
import { readPageTables } from './pageTables'

const sources = ['telematics', 'community', 'outside', 'world'].flatMap((folder) =>
  readdirSync(join(import.meta.dirname, folder), { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.ts'))
    .map((name) => join(import.meta.dirname, folder, name))
    .map((file) => ({ file, code: readFileSync(file, 'utf8') })),
)

/** Every match in the stand-ins' code, so that links count which only some situation hands out. */
const linksLike = (pattern: RegExp) =>
  sources.flatMap(({ file, code }) => (code.match(pattern) ?? []).map((link) => ({ file, link })))

it('links only to routes that exist', () => {
  const routes = [...readPageTables('community'), ...readPageTables('phone')].map(({ route }) => route)
  const links = linksLike(/(?<=['"`#=]\/)(pages|package[A-Z]\w*|user)\/[\w/-]+/g)
  expect(links).not.toEqual([])
  expect(links.filter(({ link }) => !routes.includes(link))).toEqual([])
})

it('links only to files and web pages that a stand-in serves', async () => {
  const { find } = await loadFeatures()
  const links = linksLike(/(?<=['"`}])\/sandbox\/\w+\/[\w./-]*/g)
  expect(links).not.toEqual([])
  expect(links.filter(({ link }) => !find('GET', link))).toEqual([])
})
