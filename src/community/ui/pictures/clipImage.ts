import { cropPicture } from '@/kit/media'

const ASPECT_RATIO = 5 / 4

/**
 * Crops a picture to 5:4 around its centre. A picture with that ratio is returned unchanged.
 * @public
 */
export async function clipImage(path: string, width: number, height: number): Promise<string> {
  const ratio = width / height
  if (ratio === ASPECT_RATIO) return path
  // The fractions of the width and the height that remain.
  const wide = Math.min(ASPECT_RATIO / ratio, 1)
  const high = Math.min(ratio / ASPECT_RATIO, 1)
  const area = { x: (1 - wide) / 2, y: (1 - high) / 2, width: wide, height: high }
  return cropPicture(path, area, { type: 'jpg', longest: Infinity })
}
