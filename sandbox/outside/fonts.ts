import { createRequire } from 'node:module'
import { dirname, join, normalize } from 'node:path'
import { readFile } from 'node:fs/promises'
import { answers, open, refuse, reply } from '../frame'

const folder = dirname(createRequire(import.meta.url).resolve('@fontsource-variable/noto-sans-sc/index.css'))

async function send(name: string) {
  const bytes = await readFile(join(folder, normalize(name))).catch(() =>
    refuse(404, 'There is no such file.'),
  )
  const type = name.endsWith('.css') ? 'text/css' : 'font/woff2'
  return reply(bytes, { type, headers: { 'cache-control': 'max-age=31536000, immutable' } })
}

/** The Latin subset only; Chinese text falls back to the next font. */
const latin = open(() => send('/files/noto-sans-sc-latin-wght-normal.woff2'))

export default answers({
  /** The app's Chinese text face for pages outside it, for machines that have none of their own. */
  'GET /sandbox/fonts/*': open(({ path }) => send(path.slice('/sandbox/fonts'.length))),

  // The fonts that the community's back-end serves.
  'GET /public/frontend/AlibabaPuHuiTi_2_55_Regular.woff2': latin,
  'GET /public/frontend/AlibabaPuHuiTi_2_75_SemiBold.woff2': latin,
  'GET /public/frontend/subset-AlibabaPuHuiTi_2_75_SemiBold.woff2': latin,
  'GET /public/frontend/subset-AlibabaPuHuiTi_2_95_ExtraBold.woff2': latin,
  'GET /public/frontend/YouSheBiaoTiHei.woff2': latin,
  'GET /public/frontend/YouSheBiaoTiHei-2.ttf': latin,
})
