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
