const ENTITIES: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', nbsp: ' ', '#39': "'" }

/** The text of formatted content, a line for each paragraph. */
export function plainText(html: string): string {
  return html
    .replace(/<\/(p|div|h\d)>|<br\s*\/?>/gi, '\n')
    .replace(/<[^<>]*>/g, '')
    .replace(/&(\w+|#39);/g, (entity, name: string) => ENTITIES[name] ?? entity)
    .trimEnd()
}

/** The length that counts against the limit. In formatted text, emoji codes and line breaks are free. */
export function textLength(content: string, isRich: boolean): number {
  return (isRich ? plainText(content).replace(/\[[a-z]+\]|\n/gi, '') : content).length
}

/** Cuts a topic that was typed between two number signs out of the text. */
export function topicRetrieval(text: string): { text: string; topic: string } | undefined {
  const markFrom = (start: number): number => {
    const narrow = text.indexOf('#', start)
    return narrow < 0 ? text.indexOf('＃', start) : narrow
  }
  const opening = markFrom(0)
  const closing = markFrom(opening + 1)
  if (opening < 0 || closing < 0) return undefined
  return { text: text.slice(0, opening) + text.slice(closing + 1), topic: text.slice(opening + 1, closing) }
}
