import type { Server } from 'node:http'
import { createServer } from 'vite'
import type { Handler } from './server'

/** The app straight from its sources, with reload on save. */
export async function sources(server: Server): Promise<Handler> {
  const vite = await createServer({
    // The bundled configuration is a new file, for which a watcher in a folder like "app (2)" restarts for ever.
    configLoader: 'native',
    server: { middlewareMode: true, hmr: { server } },
    appType: 'mpa',
  })
  return vite.middlewares
}
