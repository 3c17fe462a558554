const PICTURE_STYLE = 'max-width:100%;height:auto;display:block;margin:0px auto;'

/** Fits HTML from the back office to the screen: pictures are centred and no wider than the page, fixed widths go. */
export function formatRichText(html: string): string {
  return html
    .replace(/<img\b[^>]*>/gi, (tag) => tag.replace(/\s(style|width|height)\s*=\s*("[^"]*"|'[^']*')/gi, ''))
    .replace(/\sstyle\s*=\s*"[^"]*"/gi, (style) =>
      style.replace(/([";]\s*)width\s*:[^;"]*;/gi, '$1max-width:100%;'),
    )
    .replace(/<img\b/gi, `$& style="${PICTURE_STYLE}"`)
}
