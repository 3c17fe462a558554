export interface PictureFormat {
  type?: 'png' | 'jpg'
  /** 0 to 1, for "jpg". */
  quality?: number
}

/** An area in px of the picture. */
export type PictureCut = [x: number, y: number, width: number, height: number]

/** Draws an area of a picture in the given size and encodes it. */
export function encodePicture(
  source: CanvasImageSource,
  [x, y, width, height]: PictureCut,
  scale: number,
  { type = 'png', quality = 0.9 }: PictureFormat,
): Promise<Blob> {
  const canvas = new OffscreenCanvas(Math.round(width * scale) || 1, Math.round(height * scale) || 1)
  const context = canvas.getContext('2d')
  if (!context) throw new Error('No memory for a picture of this size')

  if (type === 'jpg') {
    // JPEG would turn transparent areas black.
    context.fillStyle = '#fff'
    context.fillRect(0, 0, canvas.width, canvas.height)
  }
  context.imageSmoothingQuality = 'high'
  context.drawImage(source, x, y, width, height, 0, 0, canvas.width, canvas.height)
  return canvas.convertToBlob({ type: type === 'jpg' ? 'image/jpeg' : 'image/png', quality })
}
