import { shallowReactive } from 'vue'
import { failureText } from '@/kit/failure'
import { files, viewableAddress } from '@/kit/files'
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

/** Picture URLs by source key, for as long as the app runs, so that a cell that scrolls in reads no file. */
const thumbs = shallowReactive(new Map<string, string>())
const failedKeys = new Set<string>()
let sweeping: Promise<void> | undefined

const keyOf = (row: DvrFile): string => mediaSourceKey(row, useDvrStore().ssid)

/** Reactive; "" until the thumbnail has come. */
export const thumbDisplaySrc = (row: DvrFile): string => thumbs.get(keyOf(row)) ?? ''

export const countThumbs = (rows: DvrFile[]): number => rows.filter(thumbDisplaySrc).length

/**
 * Fetches missing thumbnails one at a time, which is all that a camera can serve. Those that failed before come
 * last, so that a few broken ones can't fill every wave. Resolves with how many came.
 */
export async function hydrateListThumbs(
  rows: DvrFile[],
  { limit = Infinity, isStale }: { limit?: number; isStale: () => boolean },
): Promise<number> {
  await (sweeping ??= removeEarlierThumbs().catch(() => {}))
  const missing = [...new Map(rows.map((row) => [keyOf(row), row]))]
    .filter(([key, row]) => row.thumb && !thumbs.has(key))
    .sort(([one], [other]) => Number(failedKeys.has(one)) - Number(failedKeys.has(other)))

  let gained = 0
  for (const [key, row] of missing.slice(0, limit)) {
    if (isStale()) break
    try {
      const url = alignMediaUrl(row.thumb, useDvrStore().serverUrl)
      thumbs.set(key, await fetchThumb(url, { bind: gained === 0 }))
      gained++
    } catch (reason) {
      failedKeys.add(key)
      ldvrWarn('deviceFiles.thumbs.error', { name: row.name, message: failureText(reason) })
    }
  }
  return gained
}

async function fetchThumb(url: string, { bind }: { bind: boolean }): Promise<string> {
  if (!hasMethod('downloadFile')) return url
  const fileName = FILE_PREFIX + safeFileName(uniqueMediaFileName({ name: '', url }))
  const { ok, path, base64, message } = await nativeDownloadFile({
    url,
    fileName,
    bind,
    maxBytes: MAX_THUMB_BYTES,
  })
  if (!ok) throw new Error(message)
  return base64 ? `data:image/jpeg;base64,${base64}` : viewableAddress(path)
}

/** The camera records in a loop, so the thumbnails of earlier launches would pile up without end. */
async function removeEarlierThumbs(): Promise<void> {
  const earlier = (await files.list(THUMB_FOLDER)).filter(({ path }) =>
    path.startsWith(THUMB_FOLDER + FILE_PREFIX),
  )
  await Promise.all(earlier.map(({ path }) => files.remove(path)))
}
