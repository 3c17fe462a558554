import { pageUrl } from '@/kit/pageUrl'
import type { Query } from './types'

/** A parsed page address. */
export interface Address {
  /** Without a leading slash. */
  route: string
  query: Query
  /** Route and query as they were written. */
  path: string
}

const OUTSIDE = /^([a-z][a-z\d+.-]*:|\/\/)/i

/** True for a URL with a scheme or a host. */
export function leadsOutside(url: string): boolean {
  return OUTSIDE.test(url)
}

/**
 * Reads "/route?query", "route?query" and paths relative to a page's folder ("./list", "../../x").
 * An "&" right after the route ends it: parameters meant for the document may follow.
 */
export function readAddress(url: string, from = ''): Address {
  const [, place = '', search = ''] = /^([^?&#]*)(?:\?(.*))?/s.exec(url) ?? []
  const route = place.startsWith('.') ? climb(place, from) : place.replace(/^\/+/, '')
  return { route, query: readQuery(search), path: search ? `${route}?${search}` : route }
}

function climb(place: string, from: string): string {
  const folders = from.split('/').slice(0, -1)
  for (const step of place.split('/')) {
    if (step === '..') folders.pop()
    else if (step !== '.' && step !== '') folders.push(step)
  }
  return folders.join('/')
}

function readQuery(search: string): Query {
  const pairs = search.split('&').map((pair): [string, string] => {
    const [key = '', ...value] = pair.split('=')
    return [decode(key), decode(value.join('='))]
  })
  return Object.fromEntries(pairs.filter(([key]) => key))
}

/** Returns malformed text, such as a stray "%", unchanged. */
function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** The part of the document's URL after "#". */
export function documentPath(): string {
  const { href } = window.location
  const start = href.indexOf('#')
  return start < 0 ? '' : href.slice(start + 1)
}

/** The public address of a route, which may have a query of its own. */
export function addressOf(url: string, more: Query = {}): string {
  const { route, query } = readAddress(url)
  const [document = ''] = window.location.href.split('#')
  return `${document}#/${pageUrl(route, { ...query, ...more })}`
}
