import { currentKey, newRequestKey } from '../requestKeys'
import type { CommunityHttpReply } from './reply'
import { http } from './request'

/** By path, the last request if it had no response. */
const unconfirmed = new Map<string, { wish: string; key: string }>()

/**
 * Posts what must not be stored twice. After a lost response, the next request for the same `wish` has the same
 * `request_key`, by which the back-end recognises it. The key goes into the address, so the fields stay as they are.
 */
export async function postOnce(url: string, data: object, wish = data): Promise<CommunityHttpReply> {
  const last = unconfirmed.get(url)
  const wanted = JSON.stringify(wish)
  const key = (last?.wish === wanted && currentKey(last.key)) || newRequestKey()
  unconfirmed.set(url, { wish: wanted, key })
  const reply = await http.post(`${url}?request_key=${key}`, data)
  unconfirmed.delete(url)
  return reply
}
