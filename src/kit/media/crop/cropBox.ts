import { clamp } from '@/kit/clamp'

export interface Box {
  x: number
  y: number
  width: number
  height: number
}

type Size = Pick<Box, 'width' | 'height'>

/** Large enough to grab by the corners. */
const MIN_SIDE_PX = 44

/** The picture's displayed size in a window, leaving room for the bar below. */
export function shownSize(picture: Size, window: Size): Size {
  const scale = Math.min((window.width - 50) / picture.width, (window.height - 200) / picture.height)
  return { width: Math.floor(picture.width * scale), height: Math.floor(picture.height * scale) }
}

/** Constrains a moved or resized box to the picture and, if given, to the aspect ratio. */
export function keepOnPicture(wanted: Box, before: Box, picture: Size, ratio?: number): Box {
  const isMoved = wanted.width === before.width && wanted.height === before.height
  if (isMoved) {
    const x = clamp(wanted.x, 0, picture.width - wanted.width)
    const y = clamp(wanted.y, 0, picture.height - wanted.height)
    return { ...wanted, x, y }
  }

  const [x, y] = [Math.max(0, wanted.x), Math.max(0, wanted.y)]
  const width = Math.min(wanted.x + wanted.width, picture.width) - x
  const height = Math.min(wanted.y + wanted.height, picture.height) - y
  // On a very flat picture the box is smaller from the start.
  if (Math.min(width, height) < Math.min(MIN_SIDE_PX, before.width, before.height)) return before
  if (!ratio) return { x, y, width, height }

  const size = { width: Math.min(width, height * ratio), height: Math.min(height, width / ratio) }
  // The corner opposite the finger stays fixed.
  return {
    x: wanted.x === before.x ? x : before.x + before.width - size.width,
    y: wanted.y === before.y ? y : before.y + before.height - size.height,
    ...size,
  }
}
