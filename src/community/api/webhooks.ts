import { record, records, text } from '@/kit/fields'
import { dataOf, http, infoOf, pageOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import { type Id, only } from './arguments'

// New posts of chosen channels and boards, sent to the robots of group chats.

export const getWebhookMessage = ({ page, limit }: { page: number; limit: number }) =>
  http.post('/agapi/webhook/getList', { page, limit }).then(pageOf(record({ id: text, name: text })))

const sources = records({ id: text, name: text })
/** A channel or a board whose posts are pushed. */
export type PushSource = ReturnType<typeof sources>[number]

export const readSubscription = record({
  name: text,
  /** Each robot's address and signing secret. */
  wechat: text,
  wechat_sign: text,
  ding: text,
  ding_sign: text,
  /** Written as `fly_book` and `fly_book_sign`. */
  flying_book: text,
  flying_book_sign: text,
  channel_name: records({ id: text, name: siteWord }),
  forum_name: sources,
})

export const getWebhookMessageDetail = ({ id }: { id: Id }) =>
  http.post('/agapi/webhook/getDetail', { id }).then(dataOf(readSubscription))

export interface WebhookPayload {
  /** "" for a new subscription. */
  id: Id
  name: string
  wechat: string
  wechat_sign: string
  ding: string
  ding_sign: string
  fly_book: string
  fly_book_sign: string
  /** Ids with commas. */
  channel: string
  fid: string
}

// prettier-ignore
const sent = [
  'id', 'name', 'wechat', 'wechat_sign', 'ding', 'ding_sign', 'fly_book', 'fly_book_sign', 'channel', 'fid',
] as const

export const editWebhookMessage = (change: WebhookPayload) =>
  http.change('/agapi/webhook/edit', only(change, sent, {}), change.id ? 'harmless' : 'once').then(infoOf)

export const delWebhookMessage = ({ id }: { id: Id }) =>
  http.change('/agapi/webhook/delete', { id, status: -1 }, 'once').then(infoOf)
