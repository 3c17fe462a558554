// Contract first: the bodies follow.
const pending = (): never => {
  throw new Error('not there yet')
}

export interface ToastOptions {
  text: string
  icon?: 'none' | 'success' | 'fail'
  duration?: number
  /** Blocks touches while it shows. */
  mask?: boolean
}
/** An empty text shows nothing; a later toast replaces the earlier. */
export function toast(_toast: string | ToastOptions): void {}

/** One indicator for all; any hide closes it. */
export function showLoading(_text?: string, _options?: { mask?: boolean }): void {}
export function hideLoading(): void {}

export interface DialogOptions {
  title?: string
  content?: string
  confirmText?: string
  cancelText?: string
  confirmColor?: string
  cancelColor?: string
  /** The confirm button warns: it deletes or ends something. */
  danger?: boolean
  /** Only the confirm button. */
  single?: boolean
}
/** True for the confirm button, false for cancel. */
export async function confirm(_options: DialogOptions): Promise<boolean> {
  return pending()
}
export async function alert(
  _text: string,
  _options?: Omit<DialogOptions, 'content' | 'single'>,
): Promise<void> {}
/** The text, or undefined when cancelled. */
export async function prompt(
  _options: DialogOptions & { value?: string; placeholder?: string; maxLength?: number },
): Promise<string | undefined> {
  return pending()
}
/** The chosen entry from 0, or undefined when cancelled. */
export async function choose(_options: {
  title?: string
  entries: (string | { text: string; color?: string; disabled?: boolean })[]
  cancelText?: string
}): Promise<number | undefined> {
  return pending()
}
/** `current` is an index or an address. */
export async function previewImages(_options: {
  urls: string[]
  current?: number | string
  indicator?: 'number' | 'dots' | 'none'
}): Promise<void> {}
