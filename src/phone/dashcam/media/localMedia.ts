import { failureText } from '@/kit/failure'
import { files } from '@/kit/files'
import { nativeExtractLocalThumb } from '../bridge/thumbnails'
import { ldvrLog, ldvrWarn } from '../log'
import { isDownloadSizeComplete } from './model'
import {
  MEDIA_FOLDER,
  normalizeStoredLocalPath,
  resolveLocalPlayPath,
  safeFileName,
  THUMB_FOLDER,
  toDocThumbPath,
  toNativePath,
} from './paths'

export interface LocalMediaProbe {
  playPath: string
  exists: boolean
  size: number
  /** It exists and isn't empty. */
  isComplete: boolean
}

/** Never rejects. */
export async function probeLocalMediaFile(path: string): Promise<LocalMediaProbe> {
  const playPath = resolveLocalPlayPath(path)
  const info = playPath ? await files.info(playPath).catch(() => undefined) : undefined
  const size = info?.size ?? 0
  return { playPath, exists: info?.isFolder === false, size, isComplete: isDownloadSizeComplete(size) }
}

/** Moves a finished download into the media folder and returns its stored path. */
export async function saveDownloadPermanently(temporaryPath: string, fileName: string): Promise<string> {
  if (!temporaryPath) throw new Error('empty temp path')
  return files.move(temporaryPath, MEDIA_FOLDER + safeFileName(fileName))
}

/** Resolves with whether the file is gone, which a missing one is too. Never rejects. */
export async function removeLocalFile(path: string): Promise<boolean> {
  if (!path) return false
  return files.remove(normalizeStoredLocalPath(path)).then(
    () => true,
    () => false,
  )
}

/** The thumbnail folder's absolute path; "" when it can't be made. */
function ensureThumbDir(): Promise<string> {
  return files.makeFolder(THUMB_FOLDER).then(
    () => toNativePath(THUMB_FOLDER),
    () => '',
  )
}

/** Cuts a cover from a local file and returns its path; "" when that fails. */
export async function cutCover(
  path: string,
  name: string,
  type: 'photo' | 'video' = 'video',
): Promise<string> {
  try {
    const cover = await nativeExtractLocalThumb(path, type, await ensureThumbDir())
    const uniPath = cover.ok ? toDocThumbPath(cover.path) : ''
    if (uniPath) ldvrLog('localFiles.cover.ok', { name, type, uniPath, message: cover.message })
    else ldvrWarn('localFiles.cover.fail', { name, message: cover.message || 'empty' })
    return uniPath
  } catch (reason) {
    ldvrWarn('localFiles.cover.err', { name, message: failureText(reason) })
    return ''
  }
}
