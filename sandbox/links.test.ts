import { expect, it } from 'vitest'
import { loadFeatures } from './features'
import { readPageTables } from './pageTables'

const sources = import.meta.glob<string>('./{telematics,community,outside,world}/**/*.ts', {
  eager: true,
  query: '?raw',
  import: 'default',
})

/** Every match in the stand-ins' code, so that links count which only some situation hands out. */
const linksLike = (pattern: RegExp) =>
  Object.entries(sources).flatMap(([file, code]) =>
    (code.match(pattern) ?? []).map((link) => ({ file, link })),
  )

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
