import { ownAddress } from '@/kit/system'

/** Parses a URL's query parameters, both before and after the "#". */
export function queryOf(address: string): Record<string, string> {
  const { search, hash } = new URL(address, location.href)
  const route = hash.includes('?') ? hash.slice(hash.indexOf('?')) : ''
  return Object.fromEntries([...new URLSearchParams(search), ...new URLSearchParams(route)])
}

export const getUrlCode = (): Record<string, string> => queryOf(ownAddress())
