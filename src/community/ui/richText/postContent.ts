import { cleanHtml } from '@/kit/html'

const SIZES = /(?<=\s)(?:style|width|height)=(?:"[^"]*"|'[^']*')/gi
/** Up to its last quote: some posts come with plain ones inside a style. */
const STYLE = /(?<=\sstyle=")[^"]*(?:"[^"=]*)*(?=")/gi

/**
 * Adapts a post's HTML to our pages: removes the pictures' inline sizes and unescapes "&quot;". Inside a style,
 * double quotes become single ones. Show the result only through `SafeHtml`.
 */
export function postContentHandle(html: string): string {
  return html.replace(/<[a-z][^<>]*>|&quot;/gi, (piece) => {
    if (piece === '&quot;') return '"'
    const tag = /^<img\b/i.test(piece) ? piece.replace(SIZES, '') : piece
    return tag.replace(STYLE, (style) => style.replace(/"|&quot;/g, "'"))
  })
}

const KEPT: Record<string, string> = { '\r\n': '<br/>', '\n': '<br/>', ' ': '\u00a0' }

/**
 * Preserves the line breaks and repeated spaces of typed text in HTML, leaving tags intact. The last space of a run
 * stays breakable, so that lines can wrap.
 */
export function parseText(text: string): string {
  return text.replace(
    /<\/?[a-z][^<>]*>|\r\n|\n| (?= )|(?<=^|\n|<(?:p|div|li|h\d|br)\b[^<>]*>) /gi,
    (piece) => KEPT[piece] ?? piece,
  )
}

/** The text of HTML, with a line for each paragraph. */
export function plainText(html: string): string {
  const lines = html.replace(/<\/(p|div|h[1-3])>|<br\s*\/?>/gi, '\n')
  const { textContent } = cleanHtml(lines)
  return textContent.replace(/\n\s*\n/g, '\n').trim()
}
