/** An element counts as `TAG_CHARS` characters. */
const LONG_TEXT_CHARS = 10_000
const BLOCK_CHARS = 1000
const TAG_CHARS = 10
/** The children of these elements can't be wrapped in blocks. */
const UNSPLITTABLE = 'table, thead, tbody, tfoot, tr, colgroup, ul, ol, dl'

const weigh = (node: Node): number => TAG_CHARS + (node.textContent?.length ?? 0)

/**
 * Browsers lay out a paragraph as a whole: a huge one freezes them for seconds. This splits very long
 * texts into blocks, of which only those near the screen are laid out.
 */
export function divideLongTexts(parent: ParentNode & Node): void {
  const nodes = [...parent.childNodes].flatMap(cutText)
  if (nodes.reduce((sum, node) => sum + weigh(node), 0) < LONG_TEXT_CHARS) return

  for (const node of nodes) if (node instanceof Element) divideLongTexts(node)
  if (parent instanceof Element && parent.matches(UNSPLITTABLE)) return

  const parts: HTMLElement[] = []
  let weight = BLOCK_CHARS
  for (const node of nodes) {
    if (weight >= BLOCK_CHARS) {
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
  if (!(node instanceof Text) || node.length <= LONG_TEXT_CHARS) return [node]
  const { data } = node
  const pieces: ChildNode[] = []
  for (let start = 0; start < data.length;) {
    const piece = upToSentence(data.slice(start, start + BLOCK_CHARS))
    pieces.push(new Text(piece))
    start += piece.length
  }
  return pieces
}

const ENDS = ['。', '！', '？', '.', '!', '?', '\n', ' ']

/** Cuts at the end of a sentence or word where possible, and never inside a character. */
function upToSentence(text: string): string {
  const end = ENDS.map((mark) => text.lastIndexOf(mark)).find((place) => place > BLOCK_CHARS / 2)
  if (end) return text.slice(0, end + 1)
  return text.length === BLOCK_CHARS ? text.replace(/[\uD800-\uDBFF]$/, '') : text
}
