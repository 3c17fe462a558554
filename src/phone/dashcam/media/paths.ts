/** The forms that a local file's path takes: stored in the index, played, shown, handed to the plug-in. */
import { files } from '@/kit/files'
import { ldvrWarn } from '../log'
import { baseName } from './model'

export const MEDIA_FOLDER = '_doc/lf_dvr/media/'
export const THUMB_FOLDER = '_doc/lf_dvr/thumbs/'

export const isWebAddress = (path: string): boolean => /^https?:\/\//i.test(path)
const isForeign = (path: string): boolean => isWebAddress(path) || path.startsWith('content://')

export const isTsFile = (name = ''): boolean => /\.ts$/i.test(name)
export const isVideoFile = (name = ''): boolean => /\.(ts|mp4|mov|avi)$/i.test(name)
export const isImageFile = (name = ''): boolean => /\.(jpe?g|png|gif|webp)$/i.test(name)

export const stripFileScheme = (path: string): string => path.replace(/^file:\/\//, '')

/** The document area may move with an update of the app, so a path inside our folder is rebased onto it. */
const rebased = (path: string): string => path.replace(/^.*?(?=\/lf_dvr\/)/, '_doc')

export function toFileUrl(path: string): string {
  return !path || isWebAddress(path) || /^(_(doc|www|downloads)\/|data:|file:)/.test(path)
    ? path
    : `file://${path}`
}

export function toNativePath(path: string): string {
  return stripFileScheme(files.absolutePath(rebased(stripFileScheme(path))))
}

export function resolveLocalPlayPath(path: string): string {
  const bare = stripFileScheme(path.trim())
  if (isForeign(bare)) return bare
  const raw = toNativePath(bare)
  const playPath = toFileUrl(raw)
  if (raw && !raw.startsWith('/')) ldvrWarn('localMedia.resolve.unresolved', { input: path, raw, playPath })
  return playPath
}

export function normalizeStoredLocalPath(path: string): string {
  const bare = stripFileScheme(resolveLocalPlayPath(path))
  return isForeign(bare) ? bare : rebased(bare)
}

/** The "_doc/…" form of a thumbnail's path, or "" when it has none. A data URL stays. */
export function toDocThumbPath(path: string): string {
  const text = path.trim()
  if (text.startsWith('data:')) return text
  const bare = isWebAddress(text) ? '' : stripFileScheme(text).replaceAll('\\', '/')
  if (bare.startsWith('_doc/')) return bare
  return /\/lf_dvr\/(thumbs|media)\//.test(bare) ? rebased(bare) : ''
}

/** "" for a path that is not to be shown. */
export function resolveLocalDisplayPath(path: string): string {
  const bare = stripFileScheme(path.trim())
  if (isForeign(bare) || bare.startsWith('_www/')) return bare
  return /^[^/\\]+\.(jpe?g|png|gif|webp|ts|mp4)$/i.test(bare) ? MEDIA_FOLDER + bare : toDocThumbPath(bare)
}

export function safeFileName(name: string): string {
  const safe = baseName(name).replace(/[^\w.-]/g, '_')
  return ['', '.', '..'].includes(safe) ? `dvr_${Date.now()}.ts` : safe
}
