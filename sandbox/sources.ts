import type { Server } from 'node:http'
import { createServer } from 'vite'
import type { Handler } from './server'

/** The app straight from its sources, with reload on save. */
export async function sources(server: Server): Promise<Handler> {
  const vite = await createServer({ server: { middlewareMode: true, hmr: { server } }, appType: 'mpa' })
  return vite.middlewares
}
