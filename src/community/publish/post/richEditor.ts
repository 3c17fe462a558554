import { type ChainedCommands, type Editor, Extension, Node } from '@tiptap/core'
import { Bold } from '@tiptap/extension-bold'
import { Image } from '@tiptap/extension-image'
import { TextAlign } from '@tiptap/extension-text-align'
import { Color, FontSize, TextStyle } from '@tiptap/extension-text-style'
import { Placeholder } from '@tiptap/extensions'
import { NodeSelection, Plugin, Selection, type Transaction } from '@tiptap/pm/state'
import { liftTarget } from '@tiptap/pm/transform'
import type { EditorView } from '@tiptap/pm/view'
import { StarterKit } from '@tiptap/starter-kit'
import { text } from '@/kit/fields'
import { cleanHtml } from '@/kit/html'
import { FONTS, offeredColour } from '@/community/ui/richText/formats'
import { type ActiveFormats, ALIGNMENTS, type Format, type Size } from './formats'

const FontWeight = Extension.create({
  name: 'fontWeight',
  addGlobalAttributes: () => [
    {
      types: ['textStyle'],
      attributes: {
        fontWeight: {
          default: null,
          parseHTML: (element) => element.style.fontWeight || null,
          renderHTML: ({ fontWeight }) => (fontWeight ? { style: `font-weight: ${fontWeight}` } : {}),
        },
      },
    },
  ],
})

/** By default a weight from 500 on is read as bold, which would embolden every sized text when it is opened again. */
const BoldByTag = Bold.extend({ parseHTML: () => [{ tag: 'strong' }, { tag: 'b' }] })

const EMBEDDED_TAGS = 'table, video, audio'

/** Keeps elements that no tool makes, such as those of a post from the PC site, whole. They can only be deleted. */
const Embedded = Node.create({
  name: 'embedded',
  group: 'block',
  atom: true,
  addAttributes: () => ({ html: { parseHTML: (element) => element.outerHTML, rendered: false } }),
  parseHTML: () => [{ tag: EMBEDDED_TAGS }],
  // Pasted elements arrive here too.
  renderHTML: ({ node }) =>
    cleanHtml(text(node.attrs.html)).querySelector<HTMLElement>(EMBEDDED_TAGS) ?? ['p'],
})

/** A heading is one line: the text after it has its own size again. */
const HeadingEnd = Extension.create({
  name: 'headingEnd',
  addKeyboardShortcuts: () => ({
    Enter({ editor }) {
      const { empty, $from } = editor.state.selection
      const isAtEnd = empty && $from.parentOffset > 0 && $from.parentOffset === $from.parent.content.size
      const { fontSize } = editor.getAttributes('textStyle')
      // One that was only just chosen is for the next line.
      const isWritten = $from.marks().some(({ attrs }) => attrs.fontSize === fontSize)
      if (!isAtEnd || !isWritten || !['big', 'small'].includes(sizeOf(editor))) return false
      return editor.chain().splitBlock().unsetMark('textStyle').scrollIntoView().run()
    },
  }),
})

/** Puts the caret behind what is selected, which would be replaced. Below a picture, it gets a line of its own. */
function leaveSelection(tr: Transaction): Transaction {
  const { pos, nodeAfter } = tr.selection.$to
  const line = tr.doc.type.schema.nodes.paragraph?.create()
  const hasFreeLine = nodeAfter?.isTextblock && !nodeAfter.childCount
  if (line && tr.selection instanceof NodeSelection && !hasFreeLine) tr.insert(pos, line)
  return tr.setSelection(Selection.near(tr.doc.resolve(pos)))
}

/** Whoever taps a picture and writes gives it a caption. */
function writeBelow(view: EditorView): boolean {
  if (view.state.selection instanceof NodeSelection) view.dispatch(leaveSelection(view.state.tr))
  return false
}

/** The same for phones' keyboards, which press no keys. The browser would leave the caret before what it inserts. */
function insertBelow(view: EditorView, event: InputEvent): void {
  if (!(view.state.selection instanceof NodeSelection) || !event.inputType.startsWith('insert')) return
  writeBelow(view)
  // It may be dictated or come from the keyboard's clipboard, in several lines.
  if (event.data) view.pasteText(event.data)
  event.preventDefault()
}

/** On phones, the editor leaves this key to the browser at first. After a tap on a picture, that makes two lines. */
function breakLine(view: EditorView, event: KeyboardEvent): void {
  if (event.key !== 'Enter' || !(view.state.selection instanceof NodeSelection)) return
  if (view.someProp('handleKeyDown', (handle) => handle(view, event))) event.preventDefault()
}

/** Keeps a tapped picture, and one at the end of what was pasted, which is left selected. */
const KeptPictures = Extension.create({
  name: 'keptPictures',
  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handleKeyPress: writeBelow,
        handlePaste: writeBelow,
        handleDOMEvents: { keydown: breakLine, compositionstart: writeBelow, beforeinput: insertBelow },
      },
      appendTransaction(transactions, _, { selection, tr }) {
        const isPasted = transactions.some((transaction) => transaction.getMeta('paste'))
        return isPasted && selection instanceof NodeSelection ? leaveSelection(tr) : undefined
      },
    }),
  ],
})

export const extensionsWith = (placeholder: string) => [
  StarterKit.configure({ bold: false, link: { openOnClick: false } }),
  BoldByTag,
  TextStyle,
  Color,
  FontSize,
  FontWeight,
  HeadingEnd,
  KeptPictures,
  TextAlign.configure({ types: ['heading', 'paragraph'] }),
  Image,
  Embedded,
  Placeholder.configure({ placeholder }),
]

/** Other editors put pictures into a line of text, which would stay above them as an empty one. */
export function withFreePictures(html: string): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const line of body.querySelectorAll('p')) {
    // A list would end at an item that doesn't begin with a line.
    if (line.closest('li')) continue
    const pictures = line.querySelectorAll('img, video, audio')
    if (pictures.length && !line.textContent.trim()) line.replaceWith(...pictures)
    while (line.firstChild instanceof HTMLImageElement) line.before(line.firstChild)
  }
  return body.innerHTML
}

/** Puts the caret behind the text. */
export const atEnd = (chain: ChainedCommands): ChainedCommands =>
  chain.command(({ tr }) => tr.setSelection(Selection.atEnd(tr.doc)) === tr)

/** Formats that were chosen at a mere caret stay. */
export const behindSelection = (chain: ChainedCommands): ChainedCommands =>
  chain.command(({ tr }) => tr.selection.empty || leaveSelection(tr) === tr)

/** A changed paragraph would drop what was chosen for the text to come. */
function keepingMarks(
  chain: ChainedCommands,
  change: (chain: ChainedCommands) => ChainedCommands,
): ChainedCommands {
  let chosen: Transaction['storedMarks'] = null
  const noted = chain.command(({ tr }) => {
    chosen = tr.storedMarks
    return true
  })
  return change(noted).command(({ tr }) => {
    const { lastChild, type, content } = tr.doc
    const line = type.contentMatch.defaultType?.create()
    // The editor puts a line below a list at the end of the text. Added later, that would drop the choice as well.
    if (chosen && line && lastChild?.type !== line.type) tr.insert(content.size, line)
    tr.setStoredMarks(chosen)
    return true
  })
}

/** Where a selection goes beyond a list, as that of the whole text does, `liftListItem` would leave the list as it is. */
const leavingLists = (chain: ChainedCommands): ChainedCommands =>
  chain.command(({ tr }) => {
    const { from, to } = tr.selection
    const earlier = tr.steps.length
    tr.doc.nodesBetween(from, to, (node, place, parent) => {
      if (!node.isTextblock || parent?.type.name !== 'listItem') return
      const range = tr.doc.resolve(tr.mapping.slice(earlier).map(place + 1)).blockRange()
      const depth = range && liftTarget(range)
      if (range && typeof depth === 'number') tr.lift(range, depth)
    })
    return true
  })

export function withFormat(chain: ChainedCommands, format: Format): ChainedCommands {
  if (format.type === 'align') return keepingMarks(chain, (kept) => kept.setTextAlign(format.val))
  if (format.type === 'color') return format.val ? chain.setColor(format.val) : chain.unsetColor()
  if (format.type !== 'size') return chain.toggleMark(format.type)
  if (format.val === 'order') return keepingMarks(chain, (kept) => kept.toggleOrderedList())
  if (format.val === 'disorder') return keepingMarks(chain, (kept) => kept.toggleBulletList())
  const sized = chain.setMark('textStyle', FONTS[format.val])
  // A list is a choice of the same sheet, and body text the way back from it.
  return format.val === 'normal' ? keepingMarks(sized, leavingLists) : sized
}

function sizeOf(editor: Editor): Size {
  if (editor.isActive('orderedList')) return 'order'
  if (editor.isActive('bulletList')) return 'disorder'
  return (['big', 'small'] as const).find((size) => editor.isActive('textStyle', FONTS[size])) ?? 'normal'
}

export const activeFormats = (editor: Editor): ActiveFormats => ({
  bold: editor.isActive('bold'),
  italic: editor.isActive('italic'),
  strike: editor.isActive('strike'),
  color: offeredColour(text(editor.getAttributes('textStyle').color)),
  size: sizeOf(editor),
  align: ALIGNMENTS.find((textAlign) => editor.isActive({ textAlign })) ?? 'left',
})
