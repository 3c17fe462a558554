/**
 * Declares svg2ttf's default export: the text of an SVG font goes in, the bytes of the TTF come
 * out.
 */
declare module 'svg2ttf' {
  export default function svg2ttf(font: string, options?: { ts?: number }): { buffer: Uint8Array }
}
