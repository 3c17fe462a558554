import { onBeforeUpdate, onUpdated, type Ref, watch } from 'vue'
import { systemInfo } from '@/kit/system'

/** The methods that every text field exposes. */
export interface FieldControl {
  /** Opens the keyboard, with the caret at the given place or at the end. */
  focus(caret?: number): void
  blur(): void
  /** Takes over what the keyboard is still composing; the keyboard stays. */
  commit(): void
}

export function fieldControl(
  input: () => HTMLInputElement | HTMLTextAreaElement | null | undefined,
): FieldControl {
  return {
    focus(caret) {
      const field = input()
      const place = caret ?? field?.value.length ?? 0
      field?.focus()
      field?.setSelectionRange(place, place)
    },
    blur: () => input()?.blur(),
    commit() {
      const field = input()
      if (field !== document.activeElement) return
      field?.blur()
      field?.focus()
    },
  }
}

/**
 * Completes `v-model`, which waits for the end of a composition. Android's keyboards compose every word, so that a
 * button could stay disabled beside a typed name; elsewhere only pinyin is composed, which isn't a text yet.
 */
export const takeComposed = (text: Ref<string>) => (event: Event) => {
  const isWord = event instanceof InputEvent && event.isComposing && systemInfo().os === 'android'
  const field = event.target
  if (isWord && (field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement))
    text.value = field.value
}

/**
 * Keeps the caret in its place when what was typed is cleaned: a field whose text is set moves it to the end. What is
 * added there, such as an emoji, comes into view.
 */
export function keepCaret(input: () => HTMLInputElement | HTMLTextAreaElement | null): void {
  let typed = ''
  let lengthAfter = 0
  onBeforeUpdate(() => {
    const field = input()
    typed = field?.value ?? ''
    lengthAfter = typed.length - (field?.selectionEnd ?? typed.length)
  })
  onUpdated(() => {
    const field = input()
    if (!field || field.value === typed) return
    if (typed && field.value.startsWith(typed)) field.scrollTop = field.scrollHeight
    if (field !== document.activeElement) return
    const caret = Math.max(0, field.value.length - lengthAfter)
    field.setSelectionRange(caret, caret)
  })
}

export function caretOf(event: FocusEvent): number {
  const field = event.target
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return 0
  return field.selectionEnd ?? field.value.length
}

/** The `maxlength` attribute; none for 0 or less. It limits typing and pasting, not a text set by code. */
export function lengthLimit(maxLength: number | undefined): number | undefined {
  return maxLength && maxLength > 0 ? maxLength : undefined
}

/** Safari ends a composition before the key that did it, and tells only by this code that it was the keyboard's. */
const COMPOSING_KEY_CODE = 229

/** Whether Enter only confirmed what was being composed. */
export const endsComposition = (event: KeyboardEvent): boolean =>
  event.isComposing || event.keyCode === COMPOSING_KEY_CODE

/** What is pasted from the contacts or a message brings blanks and invisible marks along. */
export const withoutBlanks = (typed: string): string => typed.normalize('NFKC').replace(/[\s\p{Cf}]/gu, '')

/** A phone number or an e-mail address by which an account is known. The contacts copy "+86 138-0013-8000". */
export const accountText = (typed: string): string =>
  withoutBlanks(typed)
    .replace(/^(\+|00)86/, '')
    .replace(/^-?(1\d\d)-?(\d{4})-?(\d{4})$/, '$1$2$3')

/** Also those that a Chinese keyboard has typed in full width. */
export const digitsOf = (typed: string): string => typed.normalize('NFKC').replace(/\D/g, '')

/** An amount as JavaScript reads it: "1,500" has a thousand, but some keyboards have only a comma or "。" as the point. */
export const decimalOf = (typed: string): string =>
  withoutBlanks(typed)
    .replace(/,(?=\d{3}(?!\d))/g, '')
    .replace(/[,。]/g, '.')

/**
 * Cleans what is typed or pasted; a `maxlength` would cut a pasted text first. It waits until the field has shown the
 * text, which otherwise would miss a change back to the same one.
 */
export function keepClean(text: Ref<string>, clean: (typed: string, before: string) => string): void {
  watch(text, (typed, before) => (text.value = clean(typed, before)), { flush: 'post' })
}

/** `maxlength` for a cleaned text: it is cut, but what is typed into a full one doesn't push out its end. */
export function upTo(length: number, text: string, before: string): string {
  const place = [...before].findIndex((letter, at) => letter !== text[at])
  const isInsertion = before.length === length && text.endsWith(before.slice(place))
  return text.length > length && isInsertion ? before : text.slice(0, length)
}
