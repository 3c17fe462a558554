/** 1536 → "1.5KB". The back-end sends some sizes as such a text, which stays. */
export function sizeFormat(size: number | string): string {
  const bytes = size === '' ? NaN : Number(size)
  if (Number.isNaN(bytes)) return String(size)
  if (bytes <= 1024) return `${bytes}B`
  const kilobytes = Math.round((bytes / 1024) * 10) / 10
  if (kilobytes <= 1024) return `${kilobytes.toFixed(1)}KB`
  return `${(Math.round((kilobytes / 1024) * 10) / 10).toFixed(1)}MB`
}
