import { shallowReactive } from 'vue'
import { failureText } from '@/kit/failure'
import { files } from '@/kit/files'
import { hasMethod } from '../bridge/plugin'
import { nativeDownloadFile } from '../bridge/thumbnails'
import { ldvrWarn } from '../log'
import { useDvrStore } from '../store'
import { alignMediaUrl, type DvrFile, mediaSourceKey, uniqueMediaFileName } from './model'
import { safeFileName, THUMB_FOLDER } from './paths'

/** The most thumbnails that one wave fetches. */
export const FIRST_WAVE = 6

const MAX_THUMB_BYTES = 2 * 1024 ** 2
/** Tells the camera's thumbnails from the covers of downloads, which lie in the same folder. */
const FILE_PREFIX = 'camera_'

/** Picture sources by source key, for as long as the app runs. */
const thumbs = shallowReactive(new Map<string, string>())
let sweeping: Promise<void> | undefined

const keyOf = (row: DvrFile): string => mediaSourceKey(row, useDvrStore().ssid)

/** Reactive; "" until the thumbnail has come. */
export const thumbDisplaySrc = (row: DvrFile): string => thumbs.get(keyOf(row)) ?? ''

/** Fetches missing thumbnails one at a time, which is all that a camera can serve. Resolves with how many came. */
export async function hydrateListThumbs(
  rows: DvrFile[],
  { limit = Infinity, isStale }: { limit?: number; isStale: () => boolean },
): Promise<number> {
  await (sweeping ??= removeEarlierThumbs().catch(() => {}))
  let gained = 0
  for (const row of rows.filter((row) => row.thumb && !thumbDisplaySrc(row)).slice(0, limit)) {
    if (isStale()) break
    const key = keyOf(row)
    try {
      thumbs.set(key, await fetchThumb(alignMediaUrl(row.thumb, useDvrStore().serverUrl)))
      gained++
    } catch (reason) {
      ldvrWarn('thumbs.error', { name: row.name, message: failureText(reason) })
    }
  }
  return gained
}

async function fetchThumb(url: string): Promise<string> {
  if (!hasMethod('downloadFile')) return url
  const fileName = FILE_PREFIX + safeFileName(uniqueMediaFileName({ name: '', url }))
  const { ok, path, base64, message } = await nativeDownloadFile({ url, fileName, maxBytes: MAX_THUMB_BYTES })
  if (!ok) throw new Error(message)
  return base64 ? `data:image/jpeg;base64,${base64}` : path
}

/** The camera records in a loop, so the thumbnails of earlier launches would pile up without end. */
async function removeEarlierThumbs(): Promise<void> {
  const earlier = (await files.list(THUMB_FOLDER)).filter(({ path }) =>
    path.startsWith(THUMB_FOLDER + FILE_PREFIX),
  )
  await Promise.all(earlier.map(({ path }) => files.remove(path)))
}
