/** The methods that every text field exposes. */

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

/** The `maxlength` attribute; none for 0 or less. It limits typing and pasting, not a text set by code. */
export function lengthLimit(maxLength: number | undefined): number | undefined {
  return maxLength && maxLength > 0 ? maxLength : undefined
}
