/*
 * Drops cached answers that the back-end reports as changed. It fetches a list of names with their
 * times of change, compares it with the list stored by the last run and clears the cache behind
 * each name whose time differs. The new list is stored last, so a failed request leaves the old
 * one for the next run.
 */
import { parseJson, asText } from '@/kit/data'
import { webStorage } from '@/kit/storage'
import { type CacheTime, getCacheTime, readCacheTimes } from '@/community/api/site'
import { requestCache } from '@/community/core/http'

const CACHE_TIMES_KEY = 'CacheTimeData'

const cachedPaths: Record<string, string> = {
  cacheFlush_forum_firstClassList: '/agapi/com/forumListOne',
  cacheFlush_forum_sendList: '/agapi/com/forumSend',
  cacheFlush_forum_announce: '/agapi/com/announce',
  cacheFlush_mall: '/ebapi/public_api/index',
}

/** Clears the caches whose data the back-end has changed since the last visit. */
export async function setCacheTime(): Promise<void> {
  const times = await getCacheTime()
  const known = readCacheTimes(parseJson(asText(webStorage.get(CACHE_TIMES_KEY))))
  const hasChanged = ({ update_time }: CacheTime, index: number) => known[index]?.update_time !== update_time
  // Rows are paired by position, not by name, so lists of different lengths clear nothing.
  if (known.length === times.length) times.filter(hasChanged).forEach(({ name }) => clearCache(name))
  webStorage.set(CACHE_TIMES_KEY, JSON.stringify(times))
}

function clearCache(name: string): void {
  const [, key] = /^cacheFlush_sign_(signnum|signday|renwulist|grade|newuserrw|tasktabbar)$/.exec(name) ?? []
  const [, advert] = /^cacheFlush_forum_adv([1-9]|1[0-2])$/.exec(name) ?? []
  const path = advert ? `/agapi/adv/adv${advert}` : cachedPaths[name]
  if (key) requestCache.remove(key)
  if (path) requestCache.removeRequestCache(path)
}
