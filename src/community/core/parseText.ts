const KEPT: Record<string, string> = { '\r\n': '<br/>', '\n': '<br/>', ' ': '\u00a0' }

/** Keeps the line breaks and blanks of a written text when it is shown as HTML; tags in it stay whole. */
export function parseText(text: string): string {
  return text.replace(/<\/?[a-z][^<>]*>|\r\n|\n| /gi, (piece) => KEPT[piece] ?? piece)
}
