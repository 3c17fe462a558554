/*
 * Fetches files from the camera and makes thumbnails of local media, both through the plug-in.
 * Paths are turned into native form on the way in and, where possible, back into the relative form
 * on the way out. Plug-in replies without success become results with `ok: false`, but a rejected
 * call is passed on to the caller.
 */
import { asText, type DataRecord } from '@/kit/data'
import { THUMB_FOLDER, toDocThumbPath, toNativePath } from '../media/paths'
import { bindDvrWifiNetwork } from './network'
import { call, getNativeWifiPlugin, hasMethod, missingText } from './plugin'

const DOWNLOAD_TIMEOUT_MS = 15_000

export interface NativeFile {
  ok: boolean
  /** In the "_doc/…" form where the file has one. */
  path: string
  /** The bytes, for a file that the plug-in didn't store in our folder. */
  base64?: string
  message: string
}

const failed = (message: string): NativeFile => ({ ok: false, path: '', message })

const relativePathOf = ({ relPath, path }: DataRecord): string =>
  asText(relPath) || toDocThumbPath(asText(path))

/** Downloads over the camera's Wi-Fi into the thumbnail folder. */
export async function nativeDownloadFile(options: {
  url: string
  fileName: string
  timeoutMs?: number
  bind?: boolean
  maxBytes?: number
}): Promise<NativeFile> {
  if (!getNativeWifiPlugin()) return failed('LTDvrWifi plugin missing')
  if (!hasMethod('downloadFile')) return failed('downloadFile not in plugin (update app)')
  const { url, fileName, timeoutMs = DOWNLOAD_TIMEOUT_MS, bind = true, maxBytes = 0 } = options
  // The result of the binding isn't checked; the download is tried even when it reports false.
  if (bind) await bindDvrWifiNetwork()

  const outDir = toNativePath(THUMB_FOLDER)
  // `maxBytes` is left out unless positive, so the default of 0 sends no limit at all.
  const result = await call('downloadFile', {
    url,
    fileName,
    timeoutMs,
    outDir,
    ...(maxBytes > 0 && { maxBytes }),
  })
  if (!result?.ok) return failed(asText(result?.message) || 'download fail')

  const relPath = relativePathOf(result)
  // A relative path wins and drops the bytes. Otherwise the raw path and the bytes are both kept,
  // and only when both are empty is the download a failure.
  const [path, base64] = relPath ? [relPath, ''] : [asText(result.path), asText(result.base64)]
  if (!path && !base64) return failed('empty path/base64')
  return { ok: true, path, base64, message: asText(result.message) || 'ok' }
}

export async function nativeExtractLocalThumb(
  path: string,
  type: 'photo' | 'video',
  outDir: string,
): Promise<NativeFile> {
  if (!hasMethod('extractLocalThumb')) return failed(missingText('extractLocalThumb'))
  const result =
    (await call('extractLocalThumb', { path: toNativePath(path), type, outDir: toNativePath(outDir) })) ?? {}
  // `ok` can be true with an empty path, as the path isn't checked here.
  return {
    ok: result.ok === true || result.success === true,
    path: relativePathOf(result) || asText(result.path),
    message: asText(result.message),
  }
}
