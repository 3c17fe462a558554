/*
 * Runs the editor's extensions and format helpers on small documents and compares the resulting
 * HTML, text or active formats. The cases cover line breaks after headings, lists turned back into
 * body text, formats chosen before any text, and writing, pasting or dictating next to a picture.
 * Tests that go through `editor.view` give the editor an element; those that only run commands do
 * without.
 */
import { Editor, type EditorOptions } from '@tiptap/core'
import { expect, it, onTestFinished } from 'vitest'
import { FONTS } from '@/community/ui/richText/formats'
import type { Format } from './formats'
import { activeFormats, behindSelection, extensionsWith, withFormat, withFreePictures } from './richEditor'

/** Its timers must not outlive the test's document. */
function openEditor(options: Partial<EditorOptions>): Editor {
  const editor = new Editor(options)
  onTestFinished(() => editor.destroy())
  return editor
}

/**
 * The size comes from `FONTS`, so the expected HTML follows a change of it. The weight is written
 * out and has to match by hand.
 */
const heading = (text: string) =>
  `<p><span style="font-size: 22px; font-weight: 600;">${text}</span></p>`.replaceAll(
    '22px',
    FONTS.big.fontSize,
  )

it.each([
  ['a heading', { from: 1, to: 3 }, 3, heading('装备') + '<p>手套</p>'],
  ['half a heading', { from: 1, to: 3 }, 2, heading('装') + heading('手套备')],
  ['a line, where a heading was chosen', 3, 3, '<p>装备</p>' + heading('手套')],
])('writes after a line break at the end of %s', (_, sized, caret, html) => {
  const element = document.createElement('div')
  const editor = openEditor({ element, content: '<p>装备</p>', extensions: extensionsWith('') })
  // In 装备, position 1 is before the first character, 2 between the two and 3 after the second. A
  // range from 1 to 3 sizes the whole word, while a bare 3 only chooses the size for text to come.
  editor.commands.setTextSelection(sized)
  withFormat(editor.chain(), { type: 'size', val: 'big' }).run()
  // Skipped where the caret is already in place: setting a selection clears the stored marks, and
  // with them the size that was only just chosen.
  if (sized !== caret) editor.commands.setTextSelection(caret)
  editor.view.dom.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', keyCode: 13 }))
  // Typed text would take up the stored marks by itself. This inserted node is handed them, so
  // that it shows which size the new line starts with.
  editor.commands.insertContent({
    type: 'text',
    text: '手套',
    marks: editor.state.storedMarks?.map((m) => m.toJSON()),
  })
  expect(editor.getHTML()).toBe(html)
})

it.each(['order', 'disorder'] as const)('makes body text of a list again (%s)', (list) => {
  const editor = openEditor({ content: '<p>手套</p><p>头盔</p>', extensions: extensionsWith('') })
  // The first line's text spans 1 to 3 and the second's 5 to 7, so 1 to 7 puts both into the list.
  withFormat(editor.chain().setTextSelection({ from: 1, to: 7 }), { type: 'size', val: list }).run()
  expect(activeFormats(editor).size).toBe(list)
  // The empty line below the list is then selected too.
  editor.commands.selectAll()
  withFormat(editor.chain(), { type: 'size', val: 'normal' }).run()
  expect(activeFormats(editor).size).toBe('normal')
  expect(editor.getHTML()).not.toContain('<li>')
})

it.each<Format[]>([
  [{ type: 'align', val: 'center' }],
  [{ type: 'size', val: 'disorder' }],
  [
    { type: 'size', val: 'order' },
    { type: 'size', val: 'normal' },
  ],
])('keeps what was chosen for the text to come through %o', (...formats) => {
  const editor = openEditor({ extensions: extensionsWith('') })
  const chosen: Format[] = [{ type: 'bold' }, { type: 'color', val: 'red' }, ...formats]
  // Each format runs as a transaction of its own, so bold and red have to survive the later
  // changes to the paragraph.
  for (const format of chosen) withFormat(editor.chain(), format).run()
  editor.chain().focus().run()
  expect(activeFormats(editor)).toMatchObject({ bold: true, color: 'red' })
})

it.each([
  ['a pasted picture', '', '<img src="https://ride/a.png">', '<img src="https://ride/a.png"><p>下山</p>'],
  [
    'a pasted text that ends in one',
    '<p>出发</p>',
    '<p>上山</p><img src="https://ride/a.png">',
    '<p>出发上山</p><img src="https://ride/a.png"><p>下山</p>',
  ],
])('goes on writing below %s', (_, content, pasted, html) => {
  const element = document.createElement('div')
  const editor = openEditor({ element, content, extensions: extensionsWith('') })
  editor.commands.setTextSelection(editor.state.doc.content.size)
  editor.view.pasteHTML(pasted)
  // If the pasted picture were still selected, this text would replace it. Its presence in the
  // result shows that the caret had moved to a line below.
  editor.commands.insertContent('下山')
  expect(editor.getHTML()).toBe(html)
})

it.each([
  [
    'a tapped picture',
    '<img src="https://ride/a.png">',
    (editor: Editor) => editor.commands.setNodeSelection(0),
  ],
  ['a selected word', '<p>上山', (editor: Editor) => editor.commands.selectAll()],
])('adds an emoji behind %s', (_, content, select) => {
  const editor = openEditor({ content, extensions: extensionsWith('') })
  select(editor)
  behindSelection(editor.chain()).insertContent('[Cry]').run()
  // The word's pattern has no closing tag because the emoji joins the same paragraph. The picture
  // has to remain whole, with the emoji after it.
  expect(editor.getHTML()).toMatch(content)
  expect(editor.getText()).toMatch(/\[Cry\]$/)
})

it.each([
  ['pasted', (editor: Editor) => editor.view.pasteText('上山\n休息')],
  [
    'dictated',
    ({ view }: Editor) =>
      view.dom.dispatchEvent(new InputEvent('beforeinput', { inputType: 'insertText', data: '上山\n休息' })),
  ],
])('puts %s lines below a tapped picture', (_, insert) => {
  const element = document.createElement('div')
  const content = '<img src="https://ride/a.png"><p>下山</p>'
  const editor = openEditor({ element, content, extensions: extensionsWith('') })
  editor.commands.setNodeSelection(0)
  // Pasting reaches the plugin through `handlePaste`. Dictation arrives as a `beforeinput` event,
  // whose data the plugin pastes as text itself. The line below already holds 下山, so both ways
  // first need a new line under the picture.
  insert(editor)
  expect(editor.getHTML()).toBe('<img src="https://ride/a.png"><p>上山</p><p>休息</p><p>下山</p>')
})

it.each([
  ['<p>上山</p><p><img src="https://ride/a.png"><br></p>', '<p>上山</p><img src="https://ride/a.png">'],
  [
    '<p>上山</p><p><img src="https://ride/a.png">日出</p>',
    '<p>上山</p><img src="https://ride/a.png"><p>日出</p>',
  ],
  [
    '<ol><li><p><img src="https://ride/a.png"></p></li><li><p>日出</p></li></ol>',
    '<ol><li><p></p><img src="https://ride/a.png"></li><li><p>日出</p></li></ol>',
  ],
])('opens the pictures of another editor without an empty line above them: %s', (given, shown) => {
  // In a list the empty line stays, as an item has to begin with a paragraph. Elsewhere the
  // picture moves out of its line, which goes if nothing else was in it and otherwise keeps its
  // text, as with 日出.
  const content = withFreePictures(`${given}<p>下山</p>`)
  const editor = openEditor({ content, extensions: extensionsWith('') })
  expect(editor.getHTML()).toBe(`${shown}<p>下山</p>`)
})
