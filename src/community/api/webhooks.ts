import { number, record, text, texts } from '@/kit/fields'
import { dataOf, http, infoOf, pageOf } from '@/community/core/http'
import { type Id, only } from './arguments'

// New posts of chosen channels and boards, sent to the robots of group chats.

export const getWebhookMessage = ({ page, limit }: { page: number; limit: number }) =>
  http.post('/agapi/webhook/getList', { page, limit }).then(pageOf(record({ id: text, name: text })))

const subscription = record({
  id: text,
  name: text,
  /** Each robot's address and signing secret. */
  wechat: text,
  wechat_sign: text,
  ding: text,
  ding_sign: text,
  fly_book: text,
  fly_book_sign: text,
  channel: texts,
  fid: texts,
  status: number,
})
export type WebhookSubscription = ReturnType<typeof subscription>

export const getWebhookMessageDetail = ({ id }: { id: Id }) =>
  http.post('/agapi/webhook/getDetail', { id }).then(dataOf(subscription))

export interface WebhookPayload {
  /** Set when editing an existing subscription. */
  id?: Id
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
  http.post('/agapi/webhook/edit', only(change, sent, {})).then(infoOf)

export const delWebhookMessage = ({ id }: { id: Id }) =>
  http.post('/agapi/webhook/delete', { id, status: -1 }).then(infoOf)
