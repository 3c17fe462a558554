/*
 * Serves pictures of an icon set to Vite as SVG files. Resolving an `emoji:` id writes the picture
 * into a cache folder and answers with that path, so Vite's own asset handling does the rest.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { resolve } from 'node:path'
import type { IconifyJSON } from '@iconify/types'
import type { Plugin } from 'vite'

const PREFIX = 'emoji:'

/** `import url from 'emoji:motorcycle'`: one picture of the emoji set as a file of its own. */
export function emoji(): Plugin {
  const folder = resolve('node_modules/.cache/emoji')
  let set: IconifyJSON | undefined

  return {
    name: 'emoji',
    enforce: 'pre',
    resolveId(id) {
      if (!id.startsWith(PREFIX)) return undefined
      const name = id.slice(PREFIX.length)
      set ??= createRequire(import.meta.url)('@iconify-json/fluent-emoji/icons.json') as IconifyJSON
      const picture = set.icons[name]
      if (!picture) throw new Error(`The emoji set has no picture "${name}".`)
      // A picture's own size wins over the set's; if neither has one, the viewBox is "0 0 32 32".
      const size = `0 0 ${picture.width ?? set.width ?? 32} ${picture.height ?? set.height ?? 32}`
      const file = resolve(folder, `${name}.svg`)
      mkdirSync(folder, { recursive: true })
      writeFileSync(file, `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${size}">${picture.body}</svg>`)
      // `no-inline` keeps Vite from turning small pictures into data URLs.
      return `${file}?url&no-inline`
    },
  }
}
