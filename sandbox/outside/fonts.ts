import { createRequire } from 'node:module'
import { dirname, join, normalize } from 'node:path'
import { readFile } from 'node:fs/promises'
import { answers, refuse, reply } from '../frame'

const folder = dirname(createRequire(import.meta.url).resolve('@fontsource-variable/noto-sans-sc/index.css'))

/** The app's Chinese text face for pages outside it, for machines that have none of their own. */
export default answers({
  'GET /sandbox/fonts/*': {
    open: true,
    async answer({ path }) {
      const file = join(folder, normalize(path.slice('/sandbox/fonts'.length)))
      const bytes = await readFile(file).catch(() => refuse(404, 'There is no such file.'))
      const type = file.endsWith('.css') ? 'text/css' : 'font/woff2'
      return reply(bytes, { type, headers: { 'cache-control': 'max-age=31536000, immutable' } })
    },
  },
})
