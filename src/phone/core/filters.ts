/** Shows null and undefined as "--". */
export function nullView<T>(value: T): NonNullable<T> | '--' {
  return value ?? '--'
}

/** Like `nullView`, but "" and NaN also show as "--". */
export function filterEmpty<T>(value: T): NonNullable<T> | '--' {
  return value === '' || Number.isNaN(value) ? '--' : nullView(value)
}

/** Formats a file size, such as "1.5 KB". */
export function convertBytesToSize(bytes: number): string {
  const units = ['B', 'KB', 'MB', 'GB']
  const unit = bytes < 1 ? 0 : Math.min(Math.floor(Math.log2(bytes) / 10), units.length - 1)
  return `${Math.round((bytes / 1024 ** unit) * 10) / 10} ${units[unit]}`
}
