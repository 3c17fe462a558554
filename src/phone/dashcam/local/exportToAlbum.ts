/*
 * Puts one local photo or video into the phone's album. The file is probed, its kind is settled
 * from name, path and size, and the plug-in tries first. If that fails without a cancel, the
 * system's own save follows, but a transport stream ends in an error instead. Progress goes
 * through one filter that holds it between 1 and 99 and never lets it fall; 100 is sent separately
 * once a save has succeeded. The scope is consulted between steps, because a cancel may arrive
 * during an await.
 */
import { clamp } from '@/kit/clamp'
import { permissions, saveToAlbum } from '@/kit/devices'
import { Cancelled, failureText } from '@/kit/failure'
import { t } from '@/kit/text'
import { type AlbumSaveResult, nativeSaveLocalMediaToAlbum } from '../bridge/album'
import { ldvrLog, ldvrWarn } from '../log'
import type { DvrLocalEntry } from '../media/localIndex'
import { probeLocalMediaFile } from '../media/localMedia'
import { baseName } from '../media/model'
import { isTsFile, isVideoFile, stripFileScheme } from '../media/paths'
import { isIosDvr } from '../platform'
import type { Scope } from '../scope'

const MAX_PHOTO_BYTES = 20 * 1024 ** 2
const FALLBACK_PERCENT = 60
/** Until the plug-in reports progress, the bar creeps so that it doesn't look stuck. */
const CREEP = { intervalMs: 450, afterMs: 600, maxPercent: 12 }

type ExportType = 'photo' | 'video'
type Exportable = Pick<DvrLocalEntry, 'localPath' | 'url' | 'name' | 'isPhoto'>

export interface AlbumExportResult {
  method: 'native' | 'gallery'
  uri: string
  exportType: ExportType
}

/** Older versions marked some recordings as photos. */
function exportTypeOf({ name, isPhoto }: Exportable, filePath: string, size: number): ExportType {
  // The folder test reads the path only when the name is empty, so a name without a folder fails
  // it even if the path has one. An entry marked as a photo but named "video/Normal/F/a.TS" counts
  // as a recording, whatever its size.
  const isRecording =
    [name, filePath].some(isVideoFile) &&
    /\/(Normal|Event)\//i.test(name || filePath) &&
    !/\/Photo\//i.test(name)
  if (!isPhoto || isRecording) return 'video'
  // Exactly 20,971,520 bytes still go as a photo; one byte more goes as a video.
  if (size <= MAX_PHOTO_BYTES) return 'photo'
  ldvrWarn('localMedia.export.forceVideoBySize', { size, name })
  return 'video'
}

/** Saves a local file to the album: through the plug-in, else through the system. A cancel rejects with `Cancelled`. */
export async function exportToAlbum(
  entry: Exportable,
  scope: Scope,
  onProgress: (percent: number) => void,
): Promise<AlbumExportResult> {
  scope.check()
  const source = entry.localPath || entry.url
  if (!source) throw new Error(t('dvr.album.noPath'))
  if (!isIosDvr()) await scope.run(() => permissions.request('album'))

  const probe = await probeLocalMediaFile(source)
  scope.check()
  // The probe never rejects: a missing file and an empty one both arrive here with size 0.
  if (!probe.isComplete) throw new Error(t('dvr.album.missing'))

  const path = stripFileScheme(probe.playPath)
  const file = { path, type: exportTypeOf(entry, path, probe.size), name: entry.name || baseName(path) }
  ldvrLog('localMedia.exportToAlbum', {
    type: entry.isPhoto ? 'photo' : 'video',
    exportType: file.type,
    name: file.name,
    filePath: path,
    probe,
  })

  let lastPercent = 0
  function report(percent: number): void {
    const value = clamp(percent, 1, 99)
    // Lower values are dropped: after the creep has reached 5, a plug-in report of 3 is ignored
    // and 8 passes.
    if (value >= lastPercent && !scope.canceled) onProgress((lastPercent = value))
  }

  report(1)
  const startedAt = Date.now()
  // The tick at 450 ms is too early, so the bar first moves at about 900 ms, from 1 to 2, and
  // stops at 12 after about 5.4 s.
  const creeping = setInterval(() => {
    if (Date.now() - startedAt >= CREEP.afterMs && lastPercent < CREEP.maxPercent) report(lastPercent + 1)
  }, CREEP.intervalMs)
  let gotNativeProgress = false
  const native = await nativeSaveLocalMediaToAlbum(file, (percent, tip) => {
    // A report of 0 or 1 doesn't count as progress, so the creep goes on until a higher one comes.
    gotNativeProgress ||= percent > 1
    if (gotNativeProgress) clearInterval(creeping)
    ldvrLog('localMedia.export.progress', { percent, tip, gotNativeProgress, lastPct: lastPercent })
    report(percent)
  })
  clearInterval(creeping)
  ldvrLog('localMedia.export.native', native)
  if (native.canceled) throw new Cancelled(t('dvr.canceled'))

  if (!native.ok) {
    scope.check()
    // Has no effect when the plug-in had already got beyond 60 before it failed.
    report(FALLBACK_PERCENT)
    await saveThroughSystem(file, native)
  }
  // On iOS a save that has succeeded counts, whenever the cancel came.
  if (!isIosDvr()) scope.check()
  // Bypasses `report`, whose clamp would hold the bar at 99.
  onProgress(100)
  return { method: native.ok ? 'native' : 'gallery', uri: native.uri, exportType: file.type }
}

async function saveThroughSystem(
  { path, type, name }: { path: string; type: ExportType; name: string },
  { message, diagnostic }: AlbumSaveResult,
): Promise<void> {
  // Only the plug-in can convert a transport stream into something that an album takes.
  if (type === 'video' && [path, name].some(isTsFile)) {
    const text = /missing|rebuild/i.test(message)
      ? t('dvr.album.updateApp')
      : message || t('dvr.album.convertFailed')
    throw Object.assign(new Error(text), { diagnostic })
  }
  try {
    await saveToAlbum(path, type === 'photo' ? 'image' : 'video')
  } catch (reason) {
    const text = failureText(reason, message || t(`dvr.album.${type}Failed`))
    ldvrWarn('localMedia.export.galleryFail', { message: text })
    // The plug-in's diagnostic comes first, so that the error tells of both failed attempts; an
    // empty one leaves no blank line.
    const lines = [diagnostic, t('dvr.album.galleryDiagnostic', { text })]
    throw Object.assign(new Error(text), { diagnostic: lines.filter(Boolean).join('\n') })
  }
}
