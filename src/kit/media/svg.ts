import { renderSVG } from 'uqr'

/** SVG markup as the address of a picture, which `<img>`, a canvas and `drawElement` can draw. */
export const svgPicture = (markup: string): string => `data:image/svg+xml,${encodeURIComponent(markup)}`

/** The QR code of a text, as the address of a picture. */
export function qrPicture(text: string): string {
  // Some browsers draw no SVG on a canvas unless it has a size.
  return svgPicture(renderSVG(text, { border: 2 }).replace('<svg', '<svg width="512" height="512"'))
}
