/*
 * Reads the sources as raw text and compares the keys they use with the keys the text tables
 * define, so a missing text fails here.
 */
import { expect, it } from 'vitest'

const sources = import.meta.glob<string>(
  ['/src/phone/**/*.{ts,vue}', '/src/kit/**/texts.ts', '!**/*.test.ts'],
  {
    query: '?raw',
    import: 'default',
    eager: true,
  },
)

/** "t('group.key'", "title: 'group.key'", and the groups' keys wherever records name them. */
const USES = [
  /\bt\(\s*'([^'$]+)'/g,
  /\btitle: '([a-z]\w*\.[\w./-]+)'/gi,
  /'((?:app|btn|common|tip|Main|alarm|news)\.[\w./-]+)'(?!:)/g,
]
const DEFINITION = /^\s*'([^']+)': \[/gm

/**
 * Matches `texts.ts` and files such as `texts/upgrades.ts`; the capital T keeps `moreTexts.ts`
 * out.
 */
const isTable = (file: string) => /texts(\.ts|\/\w+\.ts)$/.test(file)
const find = (pattern: RegExp, source: string) => [...source.matchAll(pattern)].map(([, key = '']) => key)

it('has a text for every key that the phone app uses', () => {
  const files = Object.entries(sources)
  const known = new Set(
    files.filter(([file]) => isTable(file)).flatMap(([, source]) => find(DEFINITION, source)),
  )
  const missing = files
    .filter(([file]) => !isTable(file))
    .flatMap(([file, source]) => USES.flatMap((use) => find(use, source)).map((key) => ({ file, key })))
    .filter(({ key }) => !known.has(key))
  // If the globs matched no files, `missing` would be empty too and the test would pass without
  // checking anything.
  expect(known.size).toBeGreaterThan(400)
  expect(missing).toEqual([])
})
