import { parseJson, asText } from '@/kit/data'
import { webStorage } from '@/kit/storage'
import { type CacheTime, getCacheTime, readCacheTimes } from '@/community/api/site'
import { requestCache } from '@/community/core/http'

const KNOWN = 'CacheTimeData'

const answers: Record<string, string> = {
  cacheFlush_forum_firstClassList: '/agapi/com/forumListOne',
  cacheFlush_forum_sendList: '/agapi/com/forumSend',
  cacheFlush_forum_announce: '/agapi/com/announce',
  cacheFlush_mall: '/ebapi/public_api/index',
}

/** Drops the caches behind which the back-end's data have changed since the last visit. */
export async function setCacheTime(): Promise<void> {
  const times = await getCacheTime()
  const known = readCacheTimes(parseJson(asText(webStorage.get(KNOWN))))
  const hasChanged = ({ update_time }: CacheTime, place: number) => known[place]?.update_time !== update_time
  if (known.length === times.length) times.filter(hasChanged).forEach(({ name }) => clearCache(name))
  webStorage.set(KNOWN, JSON.stringify(times))
}

function clearCache(name: string): void {
  const [, key] = /^cacheFlush_sign_(signnum|signday|renwulist|grade|newuserrw|tasktabbar)$/.exec(name) ?? []
  const [, advert] = /^cacheFlush_forum_adv([1-9]|1[0-2])$/.exec(name) ?? []
  const path = advert ? `/agapi/adv/adv${advert}` : answers[name]
  if (key) requestCache.remove(key)
  if (path) requestCache.removeRequestCache(path)
}
