/*
 * Sorts request paths among the back-ends and holds what differs between them: the headers they
 * insist on, the token that names the rider, and the envelopes of results and refusals.
 * `backendOf` picks an entry by path. `check` and `loginNeeded` don't return a verdict but end the
 * request through `refuse`, whose code and message the same entry's `refuse` member then puts into
 * its own envelope.
 */
import type { IncomingHttpHeaders } from 'node:http'
import { asText, isRecord } from '@/kit/data'
import { type Refusal, refuse } from './frame'
import { type Rider, riders } from './world/riders'
import type { World } from './world/world'

/** What one of the back-ends checks on every request, and the envelope of its responses. */
export interface Backend {
  paths: RegExp
  check(headers: IncomingHttpHeaders): void
  rider(headers: IncomingHttpHeaders, world: World): Rider | undefined
  /** Whether fields must come enciphered. */
  enciphered: boolean
  loginNeeded(): never
  wrap(data: unknown): unknown
  refuse(refusal: Refusal): unknown
}

const telematics: Backend = {
  paths: /^\/openApi\//,
  check(headers) {
    // Node gives incoming header names in lower case, so they must be looked up that way.
    for (const name of ['appid', 'tenantid', 'locale']) {
      if (!headers[name]) refuse(500, `缺少请求头 ${name}`)
    }
  },
  rider: (headers, world) => riders(world).bySession(asText(headers['x-auth-token'])),
  enciphered: true,
  loginNeeded: () => refuse(401, '登录已失效，请重新登录'),
  wrap: (data) => ({ code: 200, message: 'success', data: data ?? null }),
  refuse: ({ code, message, data }) => ({ code, message, data: data ?? null }),
}

const community: Backend = {
  paths: /^\/(agapi|commonapi|columnapi|shopapi|ebapi|payapi|shareapi)\//,
  check(headers) {
    // A page that the browser navigates to can't be sent headers.
    const isPage = headers.accept?.startsWith('text/html')
    if (!headers['platform-token'] && !isPage) refuse(400, '缺少 Platform-Token')
  },
  rider: (headers, world) => riders(world).bySession(asText(headers['access-token'])),
  enciphered: false,
  // Code 400 also stands for a missing header here, so `need_login` is what marks this refusal as
  // a missing login.
  loginNeeded: () => refuse(400, '请先登录', { info: '请先登录', need_login: 1 }),
  wrap: (data) => ({ code: 200, msg: 'ok', data: data ?? null }),
  // Data given with a refusal replaces the default as a whole, so it has to carry `info` itself,
  // as in `loginNeeded`.
  refuse: ({ code, message, data }) => ({ code, msg: 'error', data: data ?? { info: message } }),
}

const maps: Backend = {
  paths: /^\/v3\//,
  check() {},
  rider: () => undefined,
  enciphered: false,
  loginNeeded: () => refuse(10001, 'INVALID_USER_KEY'),
  // Fields of the result lie beside `status` instead of under `data`, so a result that isn't a
  // record leaves the bare envelope.
  wrap: (data) => ({ status: '1', info: 'OK', infocode: '10000', ...(isRecord(data) ? data : {}) }),
  refuse: ({ code, message }) => ({ status: '0', info: message, infocode: String(code) }),
}

/** Web pages and files that belong to neither back-end. */
export const outside: Backend = {
  paths: /^/,
  check() {},
  rider: () => undefined,
  enciphered: false,
  loginNeeded: () => refuse(401, 'login'),
  wrap: (data) => data,
  refuse: ({ code, message }) => ({ code, message }),
}

export function backendOf(path: string): Backend {
  // `outside` matches every path, so it is the fallback and not in the list: `/v3/x` gives `maps`,
  // `/assets/a.js` gives `outside`.
  return [telematics, community, maps].find((backend) => backend.paths.test(path)) ?? outside
}
