/** A bare number means px; a text with units is CSS, in which `rpx` may be used. */
export type Length = number | string

export function cssLength(length?: Length): string | undefined {
  if (length === undefined || length === '') return undefined
  if (!Number.isNaN(Number(length))) return `${length}px`
  return String(length).replace(/(-?[\d.]+)rpx/g, 'calc($1 * var(--rpx))')
}
