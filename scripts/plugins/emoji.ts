import { existsSync, mkdirSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { resolve } from 'node:path'
import type { IconifyJSON } from '@iconify-json/fluent-emoji'
import type { Plugin } from 'vite'

const PREFIX = /^emoji:/
const SET = '@iconify-json/fluent-emoji'

/** `import url from 'emoji:motorcycle'`: one picture of the emoji set as a file of its own. */
export function emoji(): Plugin {
  const load = createRequire(import.meta.url)
  const { version }: { version: string } = load(`${SET}/package.json`)
  const folder = resolve('node_modules/.cache/emoji', version)
  let set: IconifyJSON | undefined

  function write(name: string, file: string): void {
    set ??= load(`${SET}/icons.json`) as IconifyJSON
    const picture = set.icons[name]
    if (!picture) throw new Error(`The emoji set has no picture "${name}".`)
    const size = `0 0 ${picture.width ?? set.width ?? 32} ${picture.height ?? set.height ?? 32}`
    mkdirSync(folder, { recursive: true })
    writeFileSync(file, `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${size}">${picture.body}</svg>`)
  }

  return {
    name: 'emoji',
    enforce: 'pre',
    resolveId: {
      filter: { id: PREFIX },
      handler(id) {
        const name = id.replace(PREFIX, '')
        const file = resolve(folder, `${name}.svg`)
        // The set weighs 100 MB: it is read only for pictures that aren't cached yet.
        if (!existsSync(file)) write(name, file)
        return `${file}?url&no-inline`
      },
    },
  }
}
