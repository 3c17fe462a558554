/** What isn't there shows as "--". */
export function nullView<T>(value: T): NonNullable<T> | '--' {
  return value ?? '--'
}

/** An empty text and a number that is none show as "--", too. */
export function filterEmpty<T>(value: T): NonNullable<T> | '--' {
  return value === '' || Number.isNaN(value) ? '--' : nullView(value)
}
