/** In characters; an element counts as many as its tag would. */
const LONG = 10_000
const PART = 1000
const TAG = 10
/** Nothing may come between these and their children. */
const CLOSED = 'table, thead, tbody, tfoot, tr, colgroup, ul, ol, dl'

const weigh = (node: Node): number => TAG + (node.textContent?.length ?? 0)

/**
 * Browsers lay out a paragraph as a whole: one without an end holds them up for seconds. What is longer than any
 * reader's text becomes blocks, and only those near the screen are laid out.
 */
export function divideLongTexts(parent: ParentNode & Node): void {
  const nodes = [...parent.childNodes].flatMap(cutText)
  if (nodes.reduce((sum, node) => sum + weigh(node), 0) < LONG) return

  for (const node of nodes) if (node instanceof Element) divideLongTexts(node)
  if (parent instanceof Element && parent.matches(CLOSED)) return

  const parts: HTMLElement[] = []
  let weight = PART
  for (const node of nodes) {
    if (weight >= PART) {
      parts.push(document.createElement('div'))
      weight = 0
    }
    parts.at(-1)?.append(node)
    weight += weigh(node)
  }
  parts.forEach((part) => (part.className = 'part'))
  parent.replaceChildren(...parts)
}

function cutText(node: ChildNode): ChildNode[] {
  if (!(node instanceof Text) || node.length <= LONG) return [node]
  const { data } = node
  const pieces: ChildNode[] = []
  for (let start = 0; start < data.length;) {
    const piece = upToSentence(data.slice(start, start + PART))
    pieces.push(new Text(piece))
    start += piece.length
  }
  return pieces
}

const ENDS = ['。', '！', '？', '.', '!', '?', '\n', ' ']

/** Ends with a sentence or a word where it can, and never within a character. */
function upToSentence(text: string): string {
  const end = ENDS.map((mark) => text.lastIndexOf(mark)).find((place) => place > PART / 2)
  if (end) return text.slice(0, end + 1)
  return text.length === PART ? text.replace(/[\uD800-\uDBFF]$/, '') : text
}
