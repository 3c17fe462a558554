import { watch } from 'vue'
import { cleanHtml } from '@/kit/html'
import { keepFormats } from '@/community/ui/richText/formats'
import { textOfHtml } from '@/community/ui/richText/htmlText'

function paragraphOf(line: string): HTMLElement {
  return Object.assign(document.createElement('p'), { textContent: line })
}

/** Stored content as an editor can take it. It may be somebody else's, so formatted text is sanitised. */
export function editable(content: string, isRich: boolean): string {
  if (!isRich) {
    // Markup that holds media stays as it is: its text alone would publish the post without them.
    const isOnlyText = /^\s*<(p|div)\b/.test(content) && !/<(img|video|audio)\b/i.test(content)
    return isOnlyText ? textOfHtml(content) : content
  }
  const holder = document.createElement('div')
  if (/<\/[a-z][^<>]*>|<(br|hr|img)\b|&#?\w+;/i.test(content)) holder.append(cleanHtml(content))
  else if (content) holder.append(...content.split('\n').map(paragraphOf))
  keepFormats(holder)
  return holder.innerHTML
}

/** The length that counts against the limit. In formatted text, emoji codes and line breaks are free. */
export function textLength(content: string, isRich: boolean): number {
  return (isRich ? textOfHtml(content).replace(/\[[a-z]+\]|\n/gi, '') : content).length
}

/**
 * Tells at every change whether it has emptied the text. What is written then is another post. A title that is emptied above
 * a text is only being corrected.
 */
export function onTextChange(
  form: { title: string; content: string },
  run: (isEmptied: boolean) => void,
): void {
  watch(
    () => [form.content, form.title],
    ([content, title], [before]) => run(!content && Boolean(before || !title)),
  )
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
