/** A choice of the tool line. */
export type Format =
  | { type: 'bold' | 'italic' | 'strike' }
  | { type: 'color'; val: string }
  | { type: 'size'; val: Size }
  | { type: 'align'; val: Alignment }

export const SIZES = ['big', 'small', 'normal', 'order', 'disorder'] as const
export type Size = (typeof SIZES)[number]

export const ALIGNMENTS = ['justify', 'left', 'center', 'right'] as const
export type Alignment = (typeof ALIGNMENTS)[number]

export const FONTS = {
  big: { fontSize: '22px', fontWeight: '600' },
  small: { fontSize: '18px', fontWeight: '500' },
  normal: { fontSize: '14px', fontWeight: '500' },
}

/** By name. The first leaves the text its own colour. */
export const COLOURS = {
  plain: '',
  grey: '#6a6d7d',
  red: '#c9252d',
  orange: '#e2550f',
  green: '#2b7d12',
  blue: '#2f66d0',
  purple: '#7a3fd1',
}

/** The formats at the caret. */
export interface ActiveFormats {
  bold: boolean
  italic: boolean
  strike: boolean
  color: string
  size: Size
  align: Alignment
}

/** What the tools ask of formatted text. */
export interface RichText {
  active: ActiveFormats
  changeFormat(format: Format): void
  insertText(text: string): void
  insertImage(src: string): void
  /** Scrolls the caret above a sheet of this height, and keeps it there. */
  stayAbove(sheetHeight: number): void
  focus(): void
}
