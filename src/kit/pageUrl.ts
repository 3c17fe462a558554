/** A value that is undefined is left out. */
export type QueryValues = Record<string, string | number | boolean | undefined>

/** Adds an encoded query to an address, which may have one already. */
export function pageUrl(page: string, query: QueryValues = {}): string {
  const pairs = Object.entries(query).flatMap(([name, value]) =>
    value === undefined ? [] : `${encodeURIComponent(name)}=${encodeURIComponent(value)}`,
  )
  if (!pairs.length) return page
  return `${page}${page.includes('?') ? '&' : '?'}${pairs.join('&')}`
}
