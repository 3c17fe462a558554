import { flag, number, record, type RecordOf, records, text } from '@/kit/fields'
import { dataOf, http, rowsOf } from '@/community/core/http'
import type { Id, PageQuery } from './arguments'
import { count } from './records/kinds'
import { productDetailFields } from './records/product'

// Flash sales and group buys.

/** Turns the seconds that are left into a time on this device's clock, which may differ from the back-end's. */
const deadline = (seconds: unknown): number => Date.now() + number(seconds) * 1000

const cardFields = {
  id: text,
  title: text,
  image: text,
  price: text,
  /** The usual price. */
  product_price: text,
  sales: count,
  stock: count,
  /** The size of a group buy's team. */
  people: number,
}
export type OfferCard = RecordOf<typeof cardFields>

export const SaleState = { upcoming: 0, running: 1, over: 2 } as const

/** The countdown runs to the start of an upcoming sale and to the end of a running one. */
const timingFields = { state: number, seconds_left: deadline }

export const getFlashSessions = () =>
  http
    .get('/ebapi/seckill_api/seckill_list')
    .then(rowsOf(record({ ...timingFields, time: text, list: records(cardFields) })))

export const getFlashSale = (id: Id) =>
  http
    .get('/ebapi/seckill_api/seckill_detail', { id })
    .then(dataOf(record({ ...productDetailFields, ...timingFields })))

export const TeamState = { full: 1, lapsed: 2, running: 3 } as const

const teamFields = {
  ...timingFields,
  id: text,
  /** How many people are missing. */
  count: number,
  /** The viewer is in the team. */
  userBool: flag,
  current_pink_order: text,
  productData: record(cardFields),
  members: records({ id: text, nickname: text, avatar: text }),
}
export type GroupBuyTeam = RecordOf<typeof teamFields>

export const getGroupBuys = (page: PageQuery) =>
  http.get('/ebapi/pink_api/get_combination_list', page).then(rowsOf(record(cardFields)))

export const getGroupBuy = (id: Id) =>
  http
    .get('/ebapi/pink_api/combination_detail', { id })
    .then(dataOf(record({ ...productDetailFields, people: number, teams: records(teamFields) })))

export const getTeam = (id: Id) =>
  http
    .get('/ebapi/pink_api/get_pink', { id })
    .then(dataOf(record({ ...teamFields, hotList: records(cardFields) })))
