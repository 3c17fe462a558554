import { asNumber, asRecord, asText } from '@/kit/data'
import { webStorage } from '@/kit/storage'
import { configBaseUrl } from '../appConfig'
import { type CommunityHttpReply, isAccepted, readEnvelope } from './reply'

const RESPONSE = 'cache:response:'
const LIST = 'cache:list:'
/** Prefix of the key that holds a value's expiry time. The value itself is stored under its plain key. */
const EXPIRY = 'cache:end:'
/** Holds the session that the cache belongs to. */
const SESSION = 'cache:session'

let removals = 0

/**
 * Cached responses, in storage. They contain what the member has joined, liked and collected, so every login and logout
 * clears the cache. Refusals are never cached.
 */
export const requestCache = {
  /** Returns "" if the value is missing or has expired. */
  get(key: string): unknown {
    clearIfSessionChanged()
    const end = webStorage.get(EXPIRY + key)
    if (typeof end === 'number' && end <= Date.now()) drop([key, EXPIRY + key])
    return webStorage.get(key)
  },

  /** Without `seconds`, the value stays until the session ends. */
  put(key: string, value: unknown, seconds = Infinity): void {
    store(EXPIRY + key, Date.now() + seconds * 1000)
    store(key, value)
  },

  /** Takes a value's key, or a response's full cache key. */
  remove: (key: string): void => drop([key, EXPIRY + key, RESPONSE + key]),

  /** Takes the path with or without its leading "/", whichever the request had. */
  removeRequestCache(path: string): void {
    const bare = path.replace(/^\//, '')
    drop([bare, `/${bare}`].map((url) => RESPONSE + configBaseUrl + url))
  },

  clearInterfaceStorage: (path: string, uni: string | number = ''): void =>
    requestCache.removeRequestCache(path + uni),

  /** The cached first page of a list. */
  getListCache: (key: string, maxAgeMs: number): CommunityHttpReply | undefined =>
    findReply(LIST + key, maxAgeMs),

  setListCache: (key: string, reply: CommunityHttpReply): void => storeReply(LIST + key, reply),

  removeListCache: (key: string): void => drop([LIST + key]),

  removeAllListCache: (): void => drop(keysOf(LIST)),

  /** Drops every list, and the responses that mention the record with this id. Without an id, drops them all. */
  forget(id?: string): void {
    const isStale = (key: string) => id === undefined || (id !== '' && mentions(webStorage.get(key), id))
    drop([...keysOf(LIST), ...keysOf(RESPONSE).filter(isStale)])
  },

  /** Keeps the cache for a new session of the same member. Returns false if it no longer belongs to the old one. */
  handOver(oldSession: string): boolean {
    const isKept = webStorage.get(SESSION) === oldSession
    if (isKept) write(SESSION, sessionId())
    return isKept
  },

  clear(): void {
    const values = keysOf(EXPIRY).map((key) => key.slice(EXPIRY.length))
    drop([...values, ...[RESPONSE, LIST, EXPIRY].flatMap(keysOf)])
  },
}

export const findResponse = (key: string, seconds: number) => findReply(RESPONSE + key, seconds * 1000)
export const storeResponse = (key: string, reply: CommunityHttpReply) => storeReply(RESPONSE + key, reply)

/**
 * Call it before a request. The returned function is false if the cache was invalidated since: the response may be
 * stale.
 */
export function watchRemovals(): () => boolean {
  clearIfSessionChanged()
  const before = removals
  return () => {
    clearIfSessionChanged()
    return removals === before
  }
}

function findReply(key: string, maxAgeMs: number): CommunityHttpReply | undefined {
  clearIfSessionChanged()
  const { at, data, config } = asRecord(webStorage.get(key))
  const envelope = readEnvelope(data)
  // The phone's clock may have been ahead when the response was stored.
  if (!envelope || Math.abs(Date.now() - asNumber(at)) >= maxAgeMs) return undefined
  const { url, data: sent } = asRecord(config)
  return { statusCode: 200, data: envelope, header: {}, config: { url: asText(url), data: asRecord(sent) } }
}

function storeReply(key: string, { data, config }: CommunityHttpReply): void {
  if (isAccepted(data)) store(key, { at: Date.now(), data, config })
}

function store(key: string, value: unknown): void {
  clearIfSessionChanged()
  write(key, value)
}

/** If storage is full, the cache is cleared and the request still succeeds. */
function write(key: string, value: unknown): void {
  if (!webStorage.set(key, value)) requestCache.clear()
}

function drop(keys: string[]): void {
  removals++
  keys.forEach(webStorage.remove)
}

function keysOf(start: string): string[] {
  return webStorage.keys().filter((key) => key.startsWith(start))
}

function mentions(value: unknown, id: string): boolean {
  if (typeof value !== 'object' || value === null) return false
  return Object.entries(value).some(
    ([name, field]) => (name.endsWith('id') && String(field) === id) || mentions(field, id),
  )
}

function clearIfSessionChanged(): void {
  const session = sessionId()
  if (webStorage.get(SESSION) === session) return
  requestCache.clear()
  write(SESSION, session)
}

/** The uid of the member whose session is stored, or "". */
export const storedMember = (): string =>
  webStorage.get('token') ? asText(asRecord(webStorage.get('userInfo')).uid) : ''

/** Identifies the session without revealing its token. */
export function sessionId(): string {
  return webStorage.get('token') ? `${storedMember()}@${asText(webStorage.get('token_time'))}` : ''
}
