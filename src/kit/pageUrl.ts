/** A page's address with its query; the page reads the values as they were given. */
export function pageUrl(page: string, query: Record<string, string>): string {
  const pairs = Object.entries(query).map((pair) => pair.map(encodeURIComponent).join('='))
  return pairs.length ? `${page}?${pairs.join('&')}` : page
}
