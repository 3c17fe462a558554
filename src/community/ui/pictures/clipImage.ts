import { cropPicture } from '@/kit/media'

const SHAPE = 5 / 4

/** Cuts the middle out of a picture, five wide and four high; one of that shape stays as it is. */
export async function clipImage(path: string, width: number, height: number): Promise<string> {
  const shape = width / height
  if (shape === SHAPE) return path
  // What is left of either side.
  const wide = Math.min(SHAPE / shape, 1)
  const high = Math.min(shape / SHAPE, 1)
  const area = { x: (1 - wide) / 2, y: (1 - high) / 2, width: wide, height: high }
  return cropPicture(path, area, { type: 'jpg', longest: Infinity })
}
