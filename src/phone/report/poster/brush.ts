/** In the poster's logical units. */
export type Box = [x: number, y: number, width: number, height: number]

export interface TextStyle {
  size: number
  color: string
  bold?: boolean
  align?: CanvasTextAlign
  /** A longer text is set smaller. */
  maxWidth?: number
}

export type Brush = ReturnType<typeof createBrush>

/** The few strokes that a poster is made of. A picture that didn't load is left out. */
export function createBrush(context: CanvasRenderingContext2D, fontFamily: string) {
  function setFont(size: number, bold?: boolean): void {
    context.font = `${bold ? 700 : 400} ${size}px ${fontFamily}`
  }

  function width(text: string, { size, bold }: TextStyle): number {
    setFont(size, bold)
    return context.measureText(text).width
  }

  function outline(box: Box, radii: number | number[]): void {
    context.beginPath()
    context.roundRect(...box, radii)
  }

  return {
    context,
    width,

    text(text: string, x: number, baseline: number, style: TextStyle): void {
      const { size, bold, color, align = 'left', maxWidth = Infinity } = style
      setFont(size * Math.min(1, maxWidth / width(text, style)), bold)
      context.fillStyle = color
      context.textAlign = align
      context.fillText(text, x, baseline)
    },

    /** The radii run clockwise from the top left corner. */
    fill(box: Box, radii: number | number[], color: string | CanvasGradient): void {
      outline(box, radii)
      context.fillStyle = color
      context.fill()
    },

    stroke(box: Box, radius: number, color: string, lineWidth: number): void {
      outline(box, radius)
      context.strokeStyle = color
      context.lineWidth = lineWidth
      context.stroke()
    },

    /** Fills the box and is cut at the sides; a picture without a size is stretched. */
    picture(picture: HTMLImageElement | undefined, box: Box, radii: number | number[] = 0): void {
      if (!picture) return
      const [x, y, boxWidth, boxHeight] = box
      const ratio = picture.naturalWidth / picture.naturalHeight || boxWidth / boxHeight
      const [wide, high] = [Math.max(boxWidth, boxHeight * ratio), Math.max(boxHeight, boxWidth / ratio)]
      context.save()
      outline(box, radii)
      context.clip()
      context.drawImage(picture, x + (boxWidth - wide) / 2, y + (boxHeight - high) / 2, wide, high)
      context.restore()
    },

    gradient([x, y, boxWidth, boxHeight]: Box, colors: readonly string[]): CanvasGradient {
      const gradient = context.createLinearGradient(x, y, x + boxWidth, y + boxHeight)
      colors.forEach((color, index) => gradient.addColorStop(index / (colors.length - 1), color))
      return gradient
    },
  }
}
