import { withTimeout } from '../timeout'

/** Returns another address for a picture that CORS keeps from being drawn. */
type FallbackAddress = (address: string) => Promise<string>

interface Brush {
  context: CanvasRenderingContext2D
  /** The root element's box on the screen. */
  origin: DOMRect
  pictures: Map<Element, HTMLImageElement>
}

const PIXEL_RATIO = 3
/** People wait for the drawing, often behind a mask. */
const PICTURE_TIMEOUT_MS = 20_000
/** Of the line through a former price, above the baseline and in parts of the font size. */
const STRIKE_HEIGHT = 0.35

/**
 * Draws an element and its descendants on a canvas, as it is laid out on the screen: backgrounds, borders, round
 * corners, pictures and texts, also truncated and struck ones. That is all that posters need; nothing else is drawn.
 */
export async function drawElement(
  root: HTMLElement,
  fallbackAddress?: FallbackAddress,
): Promise<HTMLCanvasElement> {
  const [pictures] = await Promise.all([loadPictures(root, fallbackAddress), document.fonts.ready])
  const origin = root.getBoundingClientRect()
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(origin.width * PIXEL_RATIO)
  canvas.height = Math.round(origin.height * PIXEL_RATIO)
  const context = canvas.getContext('2d')
  if (!context) throw new Error('No memory for a picture of this size')
  context.scale(PIXEL_RATIO, PIXEL_RATIO)
  // As on the page; otherwise small text comes out wider than its box.
  context.textRendering = 'geometricPrecision'
  context.translate(-origin.left, -origin.top)
  drawBox(root, { context, origin, pictures })
  return canvas
}

/** A picture that fails to load, or takes too long, is left out. */
async function loadPictures(
  root: HTMLElement,
  fallbackAddress?: FallbackAddress,
): Promise<Brush['pictures']> {
  const pictures = new Map<Element, HTMLImageElement>()
  const load = async (element: HTMLImageElement): Promise<void> => {
    const address = element.currentSrc || element.src
    const picture = await loadPicture(address).catch(async () =>
      fallbackAddress ? loadPicture(await fallbackAddress(address)) : undefined,
    )
    if (picture) pictures.set(element, picture)
  }
  const shown = [...root.querySelectorAll('img')].filter(({ src }) => src)
  await Promise.allSettled(shown.map((element) => withTimeout(load(element), PICTURE_TIMEOUT_MS)))
  return pictures
}

/** Loads a picture so that a canvas may draw it. */
export async function loadPicture(address: string): Promise<HTMLImageElement> {
  const picture = new Image()
  picture.crossOrigin = 'anonymous'
  picture.src = address
  await picture.decode()
  return picture
}

function drawBox(element: Element, brush: Brush): void {
  const { context, pictures } = brush
  const style = getComputedStyle(element)
  const box = element.getBoundingClientRect()
  if (style.visibility === 'hidden' || !box.width || !box.height) return

  context.save()
  context.globalAlpha *= Number(style.opacity)
  const corners = [
    style.borderTopLeftRadius,
    style.borderTopRightRadius,
    style.borderBottomRightRadius,
    style.borderBottomLeftRadius,
  ]
  context.beginPath()
  context.roundRect(
    box.left,
    box.top,
    box.width,
    box.height,
    corners.map((corner) => (parseFloat(corner) / 100) * (corner.endsWith('%') ? box.width : 100)),
  )
  context.fillStyle = style.backgroundColor
  context.fill()
  drawLines(context, style, box)

  const picture = pictures.get(element)
  if (picture || style.overflow !== 'visible') context.clip()
  if (picture) drawPicture(context, picture, box, style.objectFit)
  for (const child of element.childNodes) {
    if (child instanceof Element) drawBox(child, brush)
    else if (child instanceof Text) drawText(context, child, style, box)
  }
  context.restore()
}

function drawLines(context: CanvasRenderingContext2D, style: CSSStyleDeclaration, box: DOMRect): void {
  const top = parseFloat(style.borderTopWidth)
  const right = parseFloat(style.borderRightWidth)
  const bottom = parseFloat(style.borderBottomWidth)
  context.fillStyle = style.borderTopColor
  context.fillRect(box.left, box.top, box.width, top)
  context.fillStyle = style.borderRightColor
  context.fillRect(box.right - right, box.top, right, box.height)
  context.fillStyle = style.borderBottomColor
  context.fillRect(box.left, box.bottom - bottom, box.width, bottom)
}

function drawPicture(
  context: CanvasRenderingContext2D,
  picture: HTMLImageElement,
  box: DOMRect,
  fit: string,
): void {
  const { naturalWidth, naturalHeight } = picture
  const [wide, high] = [box.width / naturalWidth, box.height / naturalHeight]
  const scale = fit === 'cover' ? Math.max(wide, high) : Math.min(wide, high)
  const width = fit === 'fill' ? box.width : naturalWidth * scale
  const height = fit === 'fill' ? box.height : naturalHeight * scale
  const [left, top] = [box.left + (box.width - width) / 2, box.top + (box.height - height) / 2]
  context.drawImage(picture, left, top, width, height)
}

interface Line {
  text: string
  left: number
  top: number
  /** Lies in the line also if the font is taller than that. */
  middle: number
}

function drawText(
  context: CanvasRenderingContext2D,
  node: Text,
  style: CSSStyleDeclaration,
  box: DOMRect,
): void {
  const isCut = style.overflow !== 'visible'
  const isStruck = style.textDecorationLine === 'line-through'
  const lines = linesOf(node)
  const shown = isCut ? lines.filter(({ middle }) => middle < box.bottom) : lines
  context.font = `${style.fontStyle} ${style.fontWeight} ${style.fontSize} ${style.fontFamily}`
  context.fillStyle = style.color

  shown.forEach(({ text, left, top }, index) => {
    const isLast = index === shown.length - 1 && shown.length < lines.length
    const cut = isCut ? shorten(context, text, box.right - left, isLast) : text
    const { width, fontBoundingBoxAscent } = context.measureText(cut)
    const baseline = top + fontBoundingBoxAscent
    context.fillText(cut, left, baseline)
    if (isStruck) context.fillRect(left, baseline - parseFloat(style.fontSize) * STRIKE_HEIGHT, width, 1)
  })
}

/** The lines into which the browser has broken a text. */
function linesOf(node: Text): Line[] {
  const lines: Line[] = []
  const range = document.createRange()
  for (const { index, segment } of new Intl.Segmenter().segment(node.data)) {
    range.setStart(node, index)
    range.setEnd(node, index + segment.length)
    const place = range.getClientRects()[0]
    if (!place?.width) continue
    const line = lines.at(-1)
    if (line && Math.abs(line.top - place.top) < place.height / 2) line.text += segment
    else lines.push({ text: segment, left: place.left, top: place.top, middle: place.top + place.height / 2 })
  }
  return lines
}

function shorten(context: CanvasRenderingContext2D, text: string, width: number, goesOn: boolean): string {
  const fits = (candidate: string) => context.measureText(candidate).width <= width + 1
  if (!goesOn && fits(text)) return text
  let cut = text.trimEnd()
  while (cut && !fits(`${cut}…`)) cut = cut.slice(0, -1)
  return `${cut}…`
}
