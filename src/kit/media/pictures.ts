import { toFile, toTemporaryPath } from '@/kit/files'
import { encodePicture, type PictureFormat } from './encode'
import type { PictureArea, ScaleJob } from './scale.worker'
import ScaleWorker from './scale.worker?worker'

export interface CanvasExport extends PictureFormat {
  x?: number
  y?: number
  width?: number
  height?: number
}

/** Saves a rectangle of a canvas, or all of it, as a temporary file. */
export async function exportCanvas(canvas: HTMLCanvasElement, options: CanvasExport = {}): Promise<string> {
  const { x = 0, y = 0, width = canvas.width - x, height = canvas.height - y, type = 'png' } = options
  const bytes = await encodePicture(canvas, [x, y, width, height], 1, options)
  return toTemporaryPath(bytes, `picture.${type}`)
}

/**
 * Makes a picture small enough to send: no side longer than `longest`. One that would not get smaller stays as it
 * is, and so does an animated one.
 */
export async function scalePicture(path: string, longest = 1920): Promise<string> {
  const original = await toFile(path)
  if (original.type === 'image/gif') return path

  const type = original.type === 'image/png' ? 'png' : 'jpg'
  const scaled = await scaleBesidePage({ original, longest, type, quality: 0.8 })
  if (!scaled || scaled.size >= original.size) return path
  return toTemporaryPath(scaled, original.name.replace(/(\.\w+)?$/, `.${type}`))
}

/** The markers of Exif and XMP metadata in JPEG, PNG, WebP and HEIF files. */
const METADATA = /exif|xmpmeta|adobe\.xmp/i
/** Reading megabytes as text in one go would stall the page. Slices overlap, so that no marker is cut in two. */
const SLICE_BYTES = 256 * 1024
const OVERLAP_BYTES = 16
/** Phones refuse to make larger canvases. */
const MAX_CANVAS_PX = 4096

async function hasMetadata(picture: Blob): Promise<boolean> {
  for (let start = 0; start < picture.size; start += SLICE_BYTES) {
    if (METADATA.test(await picture.slice(start, start + SLICE_BYTES + OVERLAP_BYTES).text())) return true
  }
  return false
}

/**
 * Returns a copy without metadata, which can tell where a photo was taken; a picture that has none stays as it is.
 * Drawing it anew also applies the orientation that the metadata held. Rejects when the browser can't decode it.
 */
export async function removeMetadata(path: string): Promise<string> {
  const original = await toFile(path)
  if (original.type === 'image/gif' || !(await hasMetadata(original))) return path

  const type = original.type === 'image/png' ? 'png' : 'jpg'
  return redraw({ original, longest: MAX_CANVAS_PX, type })
}

/** Cuts an area out of a picture; no side of it gets longer than `longest`. */
export async function cropPicture(
  path: string,
  area: PictureArea,
  { longest = 1920, type = 'png', quality }: PictureFormat & { longest?: number } = {},
): Promise<string> {
  return redraw({ original: await toFile(path), area, longest, type, quality })
}

/** The frame that a video shows now, as a JPEG with no side longer than `longest`. */
export async function encodeFrame(video: HTMLVideoElement, longest = Infinity): Promise<Blob> {
  // A bitmap is converted on the main thread, a `VideoFrame` only in the worker.
  const frame = typeof VideoFrame === 'undefined' ? await createImageBitmap(video) : new VideoFrame(video)
  const picture = await scaleBesidePage({ original: frame, longest, type: 'jpg' }).finally(() =>
    frame.close(),
  )
  if (!picture) throw new Error('The browser cannot read this frame.')
  return picture
}

async function redraw(job: ScaleJob & { original: File }): Promise<string> {
  const picture = await scaleBesidePage(job)
  if (!picture) throw new Error('The browser cannot read this picture.')
  return toTemporaryPath(picture, job.original.name.replace(/(\.\w+)?$/, `.${job.type}`))
}

async function scaleBesidePage(job: ScaleJob): Promise<Blob | undefined> {
  const worker = new ScaleWorker()
  try {
    return await new Promise((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<Blob | undefined>) => resolve(data)
      worker.onerror = reject
      worker.postMessage(job)
    })
  } finally {
    worker.terminate()
  }
}
