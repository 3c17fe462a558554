import { asRecord, asText } from '@/kit/data'
import { delay } from '@/kit/delay'
import { requireSameUser } from '@/kit/login'
import { request as send, withRequestKey } from '@/kit/network'
import type { LoadOptions } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { isChinese } from '@/kit/text'
import { configBaseUrl, configDeployAddress, platformToken } from '../appConfig'
import { loadEnglishWords } from '../siteWords'
import { type CommunityHttpReply, readReply } from './reply'
import { findResponse, requestCache, storeResponse, watchRemovals } from './requestCache'

export interface CommunityRequestOptions extends LoadOptions {
  /** With or without a leading "/": both reach the same resource, but are cached separately. */
  url: string
  method?: 'GET' | 'POST'
  /** The query of a GET, the body of a POST. */
  data?: object
  /** Missing for what only reads. */
  repeat?: Repeat
  /** Serves a cached response younger than `cacheTime` seconds. `uni` is appended to the cache key. */
  cache?: { cacheTime: number; uni?: string | number }
  /** Caches the response as the first page of this list, for ten minutes or until a write invalidates it. */
  list?: string
}

/**
 * What a second request would do. `once`: store another record or move money again, so until an answer comes the member's
 * next try counts as the same wish. `toggle`: take the change back. `harmless`: lead to the same state. Where `data` has
 * more than the wish, such as a password, `{ once }` names the wish itself.
 */
type Repeat = 'once' | 'toggle' | 'harmless' | { once: object }

const LIST_MAX_AGE_MS = 600_000

/** Requests whose response will be cached. Whoever asks for the same meanwhile shares them. */
const underWay = new Map<string, { reply: Promise<CommunityHttpReply>; isStillValid: () => boolean }>()

/** Also resolves when the back-end refuses; readers such as `dataOf` turn a refusal into an error. */
async function request(options: CommunityRequestOptions): Promise<CommunityHttpReply> {
  if (!isChinese.value) await loadEnglishWords()
  const cached = options.fresh ? undefined : findCached(options)
  if (cached) return cached

  const key = options.cache ? responseKey(options) : options.list
  if (key === undefined) return exchange(options)
  const shared = options.fresh ? undefined : underWay.get(key)
  if (shared?.isStillValid()) return shared.reply

  const isStillValid = watchRemovals()
  const reply = exchange(options)
  underWay.set(key, { reply, isStillValid })
  try {
    const response = await reply
    if (isStillValid()) saveToCache(options, response)
    return response
  } finally {
    if (underWay.get(key)?.reply === reply) underWay.delete(key)
  }
}

/** Changes without an answer yet. */
const changes = new Set<Promise<CommunityHttpReply>>()

/** Resolves once no change is on its way, with whether one was. */
export async function changesAnswered(): Promise<boolean> {
  const wasWaiting = changes.size > 0
  while (changes.size) {
    await Promise.allSettled(changes)
    // An answer may lead to the next change, as that to an order does to its payment.
    await delay(0)
  }
  return wasWaiting
}

function change(
  url: string,
  data: object | undefined,
  repeat: Repeat,
  method: 'GET' | 'POST' = 'POST',
): Promise<CommunityHttpReply> {
  const reply = request({ url, method, data, repeat })
  changes.add(reply)
  return reply.finally(() => changes.delete(reply))
}

export const http = {
  request,
  // These two only read: some records come by POST.
  get: (url: string, data?: object): Promise<CommunityHttpReply> => request({ url, data }),
  post: (url: string, data?: object): Promise<CommunityHttpReply> => request({ url, method: 'POST', data }),
  /** Changes something. A few paths do so by GET. */
  change,
  baseUrl: configBaseUrl,
  deployAddress: configDeployAddress,
}

/** The address of a path, with or without its leading "/". */
export const apiAddress = (path: string): string => configBaseUrl + path.replace(/^\//, '')

/** The headers of every request and upload. */
export function sessionHeaders() {
  return { 'Platform-Token': platformToken, 'access-token': asText(webStorage.get('token')) }
}

async function exchange(options: CommunityRequestOptions): Promise<CommunityHttpReply> {
  const { url, method = 'GET', data } = options
  const address = apiAddress(url)
  if (options.repeat) requireSameUser()
  const wish = wishOf(options)
  const keyed = method === 'POST' || wish ? withRequestKey(address, wish) : undefined
  const response = await send({ url: keyed?.url ?? address, method, data, headers: sessionHeaders() })
  const reply = readReply(response, { url, method, data })
  keyed?.answered()
  return { ...reply, isRepeat: keyed?.isRepeat }
}

function wishOf({ repeat, data = {} }: CommunityRequestOptions): unknown {
  const wish = repeat === 'once' ? data : asRecord(repeat).once
  return wish && [asRecord(webStorage.get('userInfo')).uid, wish]
}

const responseKey = ({ url, cache }: CommunityRequestOptions): string =>
  configBaseUrl + url + (cache?.uni ?? '')

function findCached(options: CommunityRequestOptions): CommunityHttpReply | undefined {
  const { cache, list } = options
  if (cache) return findResponse(responseKey(options), cache.cacheTime)
  return list === undefined ? undefined : requestCache.getListCache(list, LIST_MAX_AGE_MS)
}

function saveToCache(options: CommunityRequestOptions, reply: CommunityHttpReply): void {
  if (options.cache) storeResponse(responseKey(options), reply)
  if (options.list !== undefined) requestCache.setListCache(options.list, reply)
}
