/** CSS for a length as callers give it: bare numbers are design units of 2 rpx, unless they are said to be px. */
export function cssLength(length?: number | string, unit?: string): string | undefined {
  if (length === undefined || length === '') return undefined
  const number = Number(length)
  if (!Number.isNaN(number)) return unit === 'px' ? `${number}px` : inRpx(2 * number)
  return String(length).replace(/(-?[\d.]+)rpx/g, (_, value) => inRpx(value))
}

const inRpx = (value: number | string): string => `calc(${value} * var(--rpx))`
