import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { type Backend, backendOf, outside } from './backends'
import { builtApp } from './builtApp'
import { Controls } from './controls'
import { inLanguage } from './english'
import { type Fault, situations as networkSituations } from './faults'
import { type Features, loadFeatures } from './features'
import { refuse, Refusal, Reply, reply } from './frame'
import { once } from './repeats'
import { readFields } from './request'
import type { World, WorldOptions } from './world/world'

// The back-ends write Chinese time, wherever they are.
process.env.TZ = 'Asia/Shanghai'

export type Handler = (request: IncomingMessage, response: ServerResponse) => unknown

export interface SandboxOptions extends WorldOptions {
  port?: number
  host?: string
  /** Handles the requests that no stand-in does. Default: the built app. */
  app?: (server: Server) => Handler | Promise<Handler>
}

export interface Sandbox {
  url: string
  readonly world: World
  /** Requests since the last reset that no stand-in answers, as "POST /path". */
  readonly unanswered: string[]
  /** Brings the world into a named state; several add up until the next reset. */
  situation(name: string): void
  /** Injects a fault into the next responses of a path. */
  next(fault: Fault): void
  reset(): void
  close(): Promise<void>
}

export async function startSandbox(options: SandboxOptions = {}): Promise<Sandbox> {
  const features = await loadFeatures()
  const controls = new Controls({ ...networkSituations, ...features.situations }, options)
  const server = createServer()
  const app = await (options.app ?? builtApp)(server)

  server.on('request', async (request: IncomingMessage, response: ServerResponse) => {
    try {
      await serve(request, response, { features, controls, app })
    } catch (reason) {
      // An address such as "/%" can't be decoded.
      const isMalformed = reason instanceof URIError
      // Without the query, which can hold a pay password.
      if (!isMalformed) console.error(`${request.method} ${request.url?.split('?')[0]}`, reason)
      if (!response.headersSent) response.writeHead(isMalformed ? 400 : 500)
      response.end()
    }
  })
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject)
    server.listen(options.port ?? 0, options.host ?? '127.0.0.1', resolve)
  })

  return {
    url: urlOf(server),
    get world() {
      return controls.world
    },
    get unanswered() {
      return controls.unanswered
    },
    situation: (name) => controls.situation(name),
    next: (fault) => controls.faults.plan(fault),
    reset: () => controls.reset(),
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve())
        server.closeAllConnections()
      }),
  }
}

/** By its address, since "localhost" can lead to another server that listens at [::1]. */
function urlOf(server: Server): string {
  const { address, family, port } = server.address() as AddressInfo
  if (['0.0.0.0', '::'].includes(address)) return `http://127.0.0.1:${port}`
  return `http://${family === 'IPv6' ? `[${address}]` : address}:${port}`
}

interface ServerParts {
  features: Features
  controls: Controls
  app: Handler
}

async function serve(
  request: IncomingMessage,
  response: ServerResponse,
  { features, controls, app }: ServerParts,
) {
  const method = request.method ?? 'GET'
  const origin = `http://${request.headers.host ?? 'localhost'}`
  const url = new URL(origin + (request.url ?? '/'))
  const path = url.pathname.replace(/\/{2,}/g, '/').replace(/^\/amapApi\//, '/')
  const backend = backendOf(path)
  const answer = features.find(method === 'OPTIONS' ? 'POST' : method, path)
  const control = /^\/sandbox\/(\w+)$/.exec(path)?.[1]
  if (!answer && !control && backend === outside) return app(request, response)
  if (allowOtherOrigins(request, response)) return

  if (!answer && !control) controls.unanswered.push(`${method} ${path}`)

  const { request_key, ...query } = Object.fromEntries(url.searchParams)
  const { world } = controls
  const fault = control ? undefined : controls.faults.take(path, world)

  const result = async (): Promise<unknown> => {
    const fields = await readFields(request, query)
    if (!answer)
      return control ? controls.run(control, fields.data) : refuse(404, `${method} ${path} has no answer yet`)
    if (fault?.fault === 'refused') return refuse(500, '系统繁忙，请稍后再试')

    backend.check(request.headers)
    if (backend.enciphered && fields.plain) refuse(500, '请求参数未加密')
    const rider = backend.rider(request.headers, world)
    world.catchUp()
    const call = { method, path, query, headers: request.headers, origin, world, now: world.now, ...fields }
    return once(request_key, call, () =>
      'open' in answer
        ? answer.open({ ...call, rider })
        : answer({ ...call, rider: rider ?? backend.loginNeeded() }),
    )
  }
  const translated = inLanguage(await enveloped(backend, result), request.headers.locale ?? query.locale)
  await controls.faults.deliver(path, fault, translated, response)
}

async function enveloped(backend: Backend, result: () => Promise<unknown>): Promise<Reply> {
  try {
    const data = await result()
    return data instanceof Reply ? data : reply(backend.wrap(data))
  } catch (reason) {
    if (!(reason instanceof Refusal)) throw reason
    return reply(backend.refuse(reason), { status: backend === outside ? reason.code : 200 })
  }
}

/** Sets the CORS headers. Returns true for a preflight request, which needs nothing more. */
function allowOtherOrigins({ method, headers }: IncomingMessage, response: ServerResponse): boolean {
  // Otherwise a sandboxed frame would get fonts from the cache that only the app's own origin may use.
  response.setHeader('vary', 'origin')
  if (!headers.origin) return false
  response.setHeader('access-control-allow-origin', headers.origin)
  response.setHeader('access-control-allow-credentials', 'true')
  if (method !== 'OPTIONS') return false
  response.setHeader('access-control-allow-headers', headers['access-control-request-headers'] ?? '*')
  response.writeHead(204).end()
  return true
}
