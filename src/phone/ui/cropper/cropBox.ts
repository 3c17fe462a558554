export interface Box {
  x: number
  y: number
  width: number
  height: number
}

type Size = Pick<Box, 'width' | 'height'>

/** Large enough to be held by its corners. */
const LEAST = 44

/** How large a picture is shown in a window: with room for the bar below it. */
export function shownSize(picture: Size, window: Size): Size {
  const scale = Math.min((window.width - 50) / picture.width, (window.height - 200) / picture.height)
  return { width: Math.floor(picture.width * scale), height: Math.floor(picture.height * scale) }
}

/** What a person's move of the box comes to: it stays on the picture, and with a ratio keeps its shape. */
export function keepOnPicture(wanted: Box, before: Box, picture: Size, ratio?: number): Box {
  const isMoved = wanted.width === before.width && wanted.height === before.height
  if (isMoved) {
    const x = Math.max(0, Math.min(wanted.x, picture.width - wanted.width))
    const y = Math.max(0, Math.min(wanted.y, picture.height - wanted.height))
    return { ...wanted, x, y }
  }

  const [x, y] = [Math.max(0, wanted.x), Math.max(0, wanted.y)]
  const width = Math.min(wanted.x + wanted.width, picture.width) - x
  const height = Math.min(wanted.y + wanted.height, picture.height) - y
  if (Math.min(width, height) < LEAST) return before
  if (!ratio) return { x, y, width, height }

  const size = { width: Math.min(width, height * ratio), height: Math.min(height, width / ratio) }
  // The corner across from the finger stays where it is.
  return {
    x: wanted.x === before.x ? x : before.x + before.width - size.width,
    y: wanted.y === before.y ? y : before.y + before.height - size.height,
    ...size,
  }
}
