import { getCachedFile } from '@/phone/core/cachedFile'
import { AsyncScheduler } from '@/phone/core/scheduler'

const downloads = new AsyncScheduler(3)

/** The local copy of a remote picture, or the address itself when there is none. Never rejects. */
export async function cacheRaceImage(url: string): Promise<string> {
  if (!/^https?:\/\//i.test(url)) return url
  return (await downloads.add(() => getCachedFile(`race_center_img:${url}`, url))) ?? url
}
