import { ownAddress } from '@/kit/system'
import { HOME } from '@/community/core/navigation'

/** A longer `code` parameter is an authorisation code. */
export const INVITATION_CODE_LENGTH = 7

/** Parses a URL's query parameters, both before and after the "#". */
export function queryOf(address: string): Record<string, string> {
  const { search, hash } = new URL(address, location.href)
  const route = hash.includes('?') ? hash.slice(hash.indexOf('?')) : ''
  return Object.fromEntries([...new URLSearchParams(search), ...new URLSearchParams(route)])
}

export const getUrlCode = (): Record<string, string> => queryOf(ownAddress())

/**
 * WeChat and WeCom return with their code in front of the "#", where it would stay for the whole visit. This moves it to
 * the page that it is for.
 */
export function withCodeInRoute(address: string): string {
  const url = new URL(address)
  const { code = '', state, ...others } = Object.fromEntries(url.searchParams)
  if (code.length <= INVITATION_CODE_LENGTH) return address
  const route = url.hash.length > 2 ? url.hash : `#${HOME}`
  const returned = new URLSearchParams({ code, ...(state && { state }) })
  url.hash = `${route}${route.includes('?') ? '&' : '?'}${returned.toString()}`
  url.search = new URLSearchParams(others).toString()
  return url.href
}
