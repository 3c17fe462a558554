import { asNumber, asText } from '@/kit/data'
import { files, releaseAddress, toTemporaryPath, viewableAddress } from '@/kit/files'
import { nameOf } from '@/kit/files/paths'
import { encodeFrame } from '@/kit/media/pictures'
import { withTimeout } from '@/kit/timeout'
import { saveToAlbum } from '../album'
import { method } from './method'

const THUMBNAIL_WIDTH_PX = 400
const DECODE_TIMEOUT_MS = 10_000
/** Enough for the first frame of a stream. A video element would pull the whole file through the main thread. */
const HEAD_BYTES = 512 * 1024

/** Saves bytes to the album under a name that fits their type. */
export async function saveBytesToAlbum(bytes: Blob, name: string): Promise<string> {
  const [kind, subtype] = bytes.type.split(/[/;]/)
  const fileName = subtype ? `${name.replace(/\.\w+$/, '')}.${subtype}` : name
  const path = await toTemporaryPath(bytes, fileName)
  try {
    await saveToAlbum(path, kind === 'image' ? 'image' : 'video')
    return `content://media/${fileName}`
  } finally {
    await files.remove(path)
  }
}

async function frameAt(path: string, timeMs: number, widthPx?: number): Promise<Blob> {
  const address = await viewableAddress(path)
  const video = Object.assign(document.createElement('video'), { crossOrigin: 'anonymous', muted: true })
  try {
    const sought = new Promise((resolve, reject) => {
      video.onloadeddata = () => (video.currentTime = timeMs / 1000)
      video.onseeked = resolve
      video.onerror = () => reject(video.error)
      video.src = address
    })
    await withTimeout(sought, DECODE_TIMEOUT_MS)
    return await encodeFrame(video, widthPx)
  } finally {
    // Frees the decoder, of which a phone has only a few.
    video.removeAttribute('src')
    video.load()
    releaseAddress(address)
  }
}

async function coverOf(path: string): Promise<Blob> {
  const bytes = await files.read(path)
  const head = await toTemporaryPath(bytes.slice(0, HEAD_BYTES, bytes.type))
  const firstFrameOf = (source: string) => frameAt(source, 1, THUMBNAIL_WIDTH_PX)
  // Some formats keep their index at the end.
  return firstFrameOf(head)
    .catch(() => firstFrameOf(path))
    .finally(() => files.remove(head))
}

export const thumbnailMethods = {
  extractLocalThumb: method(async ({ path, type, outDir }) => {
    const source = files.relativePath(asText(path))
    const picture = type === 'photo' ? await files.read(source) : await coverOf(source)
    return { path: files.absolutePath(await files.write(`${asText(outDir)}${nameOf(source)}.jpg`, picture)) }
  }),

  capturePlaybackFrame: method(async ({ url, timeMs }) => {
    await saveBytesToAlbum(await frameAt(asText(url), asNumber(timeMs)), `frame_${Date.now()}`)
  }),
}
