/*
 * Downloads a recording to the phone and records it in the local index. The file first arrives at
 * a temporary path, is then moved to permanent storage, measured and given a cover, and only after
 * that does saveRecording write the entry. The scope is checked between these steps, so a cancel
 * takes effect at the next one. Each stage removes its own files when it fails, and the older copy
 * goes only once the index holds the new one.
 */
import { clamp } from '@/kit/clamp'
import { download } from '@/kit/network'
import { t } from '@/kit/text'
import { bindDvrWifiNetwork } from '../bridge/network'
import { ldvrLog, ldvrWarn } from '../log'
import {
  type DvrLocalEntry,
  type DvrLocalStore,
  findDownloadedMedia,
  localSourceOf,
  mergeLocal,
  readLocalIndex,
} from '../media/localIndex'
import { cutCover, probeLocalMediaFile, removeLocalFile, saveDownloadPermanently } from '../media/localMedia'
import { alignMediaUrl, type DvrFile, mediaSourceKey, type TabKey, uniqueMediaFileName } from '../media/model'
import { toFileUrl } from '../media/paths'
import type { Scope } from '../scope'

const MIN_TIMEOUT_MS = 120_000
const MAX_TIMEOUT_MS = 600_000
/**
 * The slowest transfer that is still given time to finish, within the two limits above.
 */
const SLOWEST_BYTES_PER_SECOND = 51_200
const REPROBE_DELAY_MS = 250
/**
 * The transfer fills the bar up to 95, and the last points are left for the work on the saved
 * file.
 */
const PERCENT = { transferred: 95, verified: 96 }

export interface DownloadOptions {
  serverUrl: string
  ssid: string
  tabKey: TabKey
  scope: Scope
  onProgress: (percent: number) => void
}

export function timeoutFor(bytes = 0): number {
  return clamp(Math.ceil((bytes * 1000) / SLOWEST_BYTES_PER_SECOND), MIN_TIMEOUT_MS, MAX_TIMEOUT_MS)
}

/** The entry of a complete copy on the phone. */
export async function downloadedEntry(
  index: DvrLocalStore,
  row: DvrFile,
  ssid: string,
): Promise<DvrLocalEntry | undefined> {
  const entry = findDownloadedMedia(index, row, ssid)
  // An entry whose file is gone or incomplete counts as not downloaded, so the index alone proves
  // nothing.
  return entry && (await probeLocalMediaFile(entry.localPath || entry.url)).isComplete ? entry : undefined
}

/** Downloads a recording and enters it in the index, in place of an older copy. The index is written last. */
export async function saveRecording(row: DvrFile, options: DownloadOptions): Promise<void> {
  const { ssid, tabKey } = options
  // Looked up before the download, so that the new file can't be taken for the older copy.
  const older = await downloadedEntry(readLocalIndex(), row, ssid)
  const copy = await downloadOne(row, options)
  // The order of the spreads matters: the measured size replaces the listed one. The url becomes
  // the local file, and the camera's address is kept in sourceUrl.
  const entry: DvrLocalEntry = {
    ...row,
    ...copy,
    sourceKey: mediaSourceKey(row, ssid),
    sourceUrl: row.url,
    url: toFileUrl(copy.localPath),
    isPhoto: false,
    mediaType: 'video',
    tabKey,
  }
  const { localPath, size, thumbLocal } = copy
  ldvrLog('deviceFiles.mergeLocal', {
    tabKey,
    isPhoto: false,
    name: row.name,
    localPath,
    size,
    thumbLocal: thumbLocal.slice(0, 80),
  })
  if (!mergeLocal(entry, older)) {
    ldvrWarn('deviceFiles.mergeLocal.fail', { message: '本地索引写入未生效' })
    throw new Error(t('dvr.download.indexFailed'))
  }
  ldvrLog('deviceFiles.mergeLocal.done', {
    tab: tabKey,
    bucketCount: readLocalIndex()[tabKey].length,
    added: 1,
  })
  // Only after the index was written: removed any earlier, a failed write would cost the rider the
  // copy they had.
  if (older) await removeLocalFile(localSourceOf(older))
}

/** A file that fails or is cancelled leaves nothing behind. */
async function downloadOne(row: DvrFile, { serverUrl, scope, onProgress }: DownloadOptions) {
  const url = alignMediaUrl(row.url, serverUrl)
  if (!url) throw new Error(t('dvr.download.noAddress'))
  await scope.run(bindDvrWifiNetwork)

  // Stands outside the try because downloadTempFile cleans up after itself when it fails.
  const temporaryPath = await downloadTempFile(url, scope, onProgress, timeoutFor(row.size))
  // Declared outside the try so that the catch can see how far the work got; a step that wasn't
  // reached leaves its path empty.
  let localPath = ''
  let cover = ''
  try {
    scope.check()
    localPath = await saveDownloadPermanently(temporaryPath, uniqueMediaFileName(row))
    const size = await verifiedSize(localPath, row, scope)
    onProgress(PERCENT.verified)
    cover = await cutCover(localPath, row.name)
    // Cutting the cover takes time, and a cancel during it must still remove the file and the
    // cover.
    scope.check()
    return { localPath, thumbLocal: cover, displayPath: cover, size }
  } catch (reason) {
    await Promise.all([temporaryPath, localPath, cover].map(removeLocalFile))
    throw reason
  }
}

async function verifiedSize(
  localPath: string,
  { name, size: expected }: DvrFile,
  scope: Scope,
): Promise<number> {
  // A file that doesn't look complete gets a second probe after 250 ms before it is rejected.
  let probe = await probeLocalMediaFile(localPath)
  if (!probe.isComplete) {
    await scope.sleep(REPROBE_DELAY_MS)
    probe = await probeLocalMediaFile(localPath)
  }
  scope.check()

  const { exists, size: actual } = probe
  if (!probe.isComplete) {
    ldvrWarn('deviceFiles.download.empty', { name, expected, actual, exists, localPath })
    throw new Error(t('dvr.download.empty'))
  }
  // A difference from the listed size is only logged. With 5 expected and 4 found, the result is
  // 4.
  if (expected && expected !== actual) ldvrLog('deviceFiles.download.sizeHint', { name, expected, actual })
  return actual
}

/** Resolves with a temporary file's path. Progress ends at 95; a cancel rejects at once. */
async function downloadTempFile(
  url: string,
  scope: Scope,
  onProgress: (percent: number) => void,
  timeoutMs: number,
): Promise<string> {
  scope.check()
  const transfer = download({
    url,
    timeout: timeoutMs,
    // Scales the transfer to its share of the bar: 50 becomes 47 and 100 becomes 95.
    onProgress: (percent) => onProgress(Math.floor((clamp(percent, 0, 100) * PERCENT.transferred) / 100)),
  })
  try {
    // The transfer has already started; the scope only waits for it, so giving up on it doesn't
    // stop it. The catch has to abort it.
    const { status, path } = await scope.run(() => transfer)
    if (status !== 200 && status !== 206) throw new Error(t('dvr.download.httpFailed', { status }))
    return path
  } catch (reason) {
    transfer.abort()
    // The transfer may have finished all the same, as it has when the status is refused, so its
    // file is removed. A transfer that failed has no file, and its rejection is swallowed here.
    transfer.then(({ path }) => removeLocalFile(path)).catch(() => {})
    throw reason
  }
}
