import { resolve } from 'node:path'
import { gzipSync } from 'node:zlib'
import { answers, open, refuse, reply } from '../frame'

const type = 'text/javascript; charset=utf-8'

/** Bundled when the first map opens, then kept while the server runs. */
let script: Promise<Buffer> | undefined

async function bundle(): Promise<Buffer> {
  const { build } = await import('vite')
  const built = await build({
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    resolve: { alias: { '@': resolve('src') } },
    build: {
      write: false,
      rollupOptions: {
        input: `${import.meta.dirname}/script/main.ts`,
        output: { format: 'iife' },
        checks: { bundlerTimings: false },
      },
    },
  })
  const [result] = [built].flat()
  if (!result || !('output' in result)) throw new Error('The map script was not built.')
  return gzipSync(result.output[0].code)
}

/** Adds the map script from the host that this one came from. */
const loader = `{
  const host = new URL(document.currentScript.src).origin
  let pending
  const load = ({ key, version }) => new Promise((resolve, reject) => {
    if (window.AMap) return reject(new Error('The map script was loaded in another way.'))
    const script = document.createElement('script')
    script.src = host + '/maps?' + new URLSearchParams({ v: version, key })
    script.onload = () => resolve(window.AMap)
    script.onerror = () => {
      pending = undefined
      script.remove()
      reject(new Error('The map script did not load.'))
    }
    document.head.append(script)
  })
  window.AMapLoader = { load: (options) => (pending ??= load(options)) }
}`

/** The scripts that pages load from the map provider's web host. */
export default answers({
  'GET /maps': open(async ({ query }) => {
    if (!query.key) refuse(403, 'INVALID_USER_KEY')
    return reply(await (script ??= bundle()), { type, headers: { 'content-encoding': 'gzip' } })
  }),
  'GET /loader.js': open(() => reply(loader, { type })),
  'GET /ui/1.1/main.js': open(() => reply('window.AMapUI = {}', { type })),
})
