const SIZES = /(?<=\s)(?:style|width|height)=(?:"[^"]*"|'[^']*')/gi
const STYLE = /(?<=\sstyle=")[^"]*/gi

/**
 * Makes the HTML of a post fit our pages: pictures lose the sizes that they had elsewhere, and quotes that editors
 * have written as "&quot;" stand as such again, within a style as single ones. Only `SafeHtml` may show the result.
 */
export function postContentHandle(html: string): string {
  return html.replace(/<[a-z][^<>]*>|&quot;/gi, (piece) => {
    if (piece === '&quot;') return '"'
    const tag = /^<img\b/i.test(piece) ? piece.replace(SIZES, '') : piece
    return tag.replace(STYLE, (style) => style.replaceAll('&quot;', "'"))
  })
}

const KEPT: Record<string, string> = { '\r\n': '<br/>', '\n': '<br/>', ' ': '\u00a0' }

/**
 * Keeps the line breaks and wide gaps of a written text when it is shown as HTML; tags in it stay whole. The last
 * blank of a gap is an ordinary one, so that lines can end there.
 */
export function parseText(text: string): string {
  return text.replace(/<\/?[a-z][^<>]*>|\r\n|\n| (?= )|(?<=^|\n) /gi, (piece) => KEPT[piece] ?? piece)
}
