import { asNumber, asRecord, asText } from '@/kit/data'
import { webStorage } from '@/kit/storage'
import { configBaseUrl } from '../appConfig'
import { type CommunityHttpReply, isAccepted, readEnvelope } from './reply'

const RESPONSE = 'cache:response:'
const LIST = 'cache:list:'
/** When a value of the key-value cache ends; the value itself lies under its own key. */
const END = 'cache:end:'
/** Whose answers these are. */
const SESSION = 'cache:session'

let removals = 0

/**
 * What the back-end has answered, in storage. It tells what its reader has joined, liked and collected, so all of it
 * goes as soon as somebody logs in or out; a refusal never gets in.
 */
export const requestCache = {
  /** A value, or "" when there is none or its time is over. */
  get(key: string): unknown {
    followSession()
    const end = webStorage.get(END + key)
    if (typeof end === 'number' && end <= Date.now()) drop([key, END + key])
    return webStorage.get(key)
  },

  /** Without a lifetime, in seconds, it stays until the session ends. */
  put(key: string, value: unknown, seconds = Infinity): void {
    store(END + key, Date.now() + seconds * 1000)
    store(key, value)
  },

  /** Takes the key of a value or the whole key of an answer. */
  remove: (key: string): void => drop([key, END + key, RESPONSE + key]),

  removeRequestCache: (path: string): void => drop([RESPONSE + configBaseUrl + path]),

  clearInterfaceStorage: (path: string, uni: string | number = ''): void =>
    requestCache.removeRequestCache(path + uni),

  /** The first page of a list; ages are in milliseconds. */
  getListCache: (key: string, maxAge: number): CommunityHttpReply | undefined =>
    findReply(LIST + key, maxAge),

  setListCache: (key: string, reply: CommunityHttpReply): void => storeReply(LIST + key, reply),

  removeListCache: (key: string): void => drop([LIST + key]),

  removeAllListCache: (): void => drop(keysOf(LIST)),

  clear(): void {
    const values = keysOf(END).map((key) => key.slice(END.length))
    drop([...values, ...[RESPONSE, LIST, END].flatMap(keysOf)])
  },
}

export const findResponse = (key: string, seconds: number) => findReply(RESPONSE + key, seconds * 1000)
export const storeResponse = (key: string, reply: CommunityHttpReply) => storeReply(RESPONSE + key, reply)

/** Answers whether nothing was dropped since, by a write or a new session: an answer on its way may be old then. */
export function watchRemovals(): () => boolean {
  followSession()
  const before = removals
  return () => {
    followSession()
    return removals === before
  }
}

function findReply(key: string, maxAge: number): CommunityHttpReply | undefined {
  followSession()
  const { at, data, config } = asRecord(webStorage.get(key))
  const envelope = readEnvelope(data)
  if (!envelope || Date.now() - asNumber(at) >= maxAge) return undefined
  const { url, data: sent } = asRecord(config)
  return { statusCode: 200, data: envelope, header: {}, config: { url: asText(url), data: asRecord(sent) } }
}

function storeReply(key: string, { data, config }: CommunityHttpReply): void {
  if (isAccepted(data)) store(key, { at: Date.now(), data, config })
}

function store(key: string, value: unknown): void {
  followSession()
  write(key, value)
}

/** A full storage costs the cache, never the answer. */
function write(key: string, value: unknown): void {
  try {
    webStorage.set(key, value)
  } catch {
    requestCache.clear()
  }
}

function drop(keys: string[]): void {
  removals++
  keys.forEach(webStorage.remove)
}

function keysOf(start: string): string[] {
  return webStorage.keys().filter((key) => key.startsWith(start))
}

function followSession(): void {
  const session = sessionMark()
  if (webStorage.get(SESSION) === session) return
  requestCache.clear()
  write(SESSION, session)
}

/** Another one after every login, though nothing of it is secret. */
function sessionMark(): string {
  if (!webStorage.get('token')) return ''
  return `${asText(asRecord(webStorage.get('userInfo')).uid)}@${asText(webStorage.get('token_time'))}`
}
