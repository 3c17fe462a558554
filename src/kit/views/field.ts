/** What every text field offers to the page that holds it. */

export interface FieldControl {
  /** Opens the keyboard, with the caret at the given place or at the end. */
  focus(caret?: number): void
  blur(): void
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
  }
}

export function caretOf(event: FocusEvent): number {
  const field = event.target
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return 0
  return field.selectionEnd ?? field.value.length
}

/** Where a person writes, the browser keeps the limit, typed or pasted; a longer text from the program stays whole. */
export function lengthLimit(maxLength: number | undefined): number | undefined {
  return maxLength && maxLength > 0 ? maxLength : undefined
}
