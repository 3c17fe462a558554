import { renderSVG } from 'uqr'

/** The address of a picture of a QR code. */
export const qrCode = (text: string): string =>
  `data:image/svg+xml,${encodeURIComponent(renderSVG(text, { border: 2 }))}`
