import { number, record, records, text } from '@/kit/fields'
import { dataOf, http, infoOf } from '@/community/core/http'
import type { PageQuery } from './arguments'

// Cards for a member's birthday or work anniversary, or for a festival. `logId` names the occasion.

const readInfo = record({
  bless_id: text,
  /** The member whom the cards are for. */
  uid: text,
  day: text,
  background: text,
  user: record({ avatar_64: text, nickname: text, birth: text, joined: text }),
  /** The share text of the invitation to write a card. */
  pushInfo: record({ title: text, summary: text }),
  /** The share text of a festival's cards. */
  title: text,
  summary: text,
})
export type BlessInfo = ReturnType<typeof readInfo>

const readCards = records({
  id: text,
  content: text,
  cover: text,
  user: record({ nickname: text, avatar_64: text }),
})
export type BlessCard = ReturnType<typeof readCards>[number]

/** Whom the writer writes to: 1 a superior, 2 a colleague, 3 a junior. */
export type BlessRelation = 1 | 2 | 3

export const getBlessInfo = (query: { logId: string }) =>
  http.post('/agapi/bless/info', query).then(dataOf(readInfo))

/** "" if the back office has written none. */
export const getBlessWordRand = (query: { blessId: string; to: BlessRelation }) =>
  http.post('/agapi/bless/random_word', query).then(dataOf(({ content }) => text(content)))

/** The writer's own card; its `content` is "" if there is none yet. */
export const getBlessCollectInfo = (query: { logId: string }) =>
  http.post('/agapi/bless/own_card', query).then(dataOf(record({ cover: text, content: text })))

/** Saves the writer's card. */
export const getBlessCollect = (card: { logId: string; cover: string; content: string }) =>
  http.change('/agapi/bless/save_card', card, 'harmless').then(infoOf)

export const getBlessCollectLog = (query: PageQuery & { logId: string }) =>
  http
    .post('/agapi/bless/cards', query)
    .then(dataOf(({ list, total }) => ({ rows: readCards(list), total: number(total) })))
