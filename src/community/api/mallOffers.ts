import { asRecords, type DataRecord } from '@/kit/data'
import { type Fields, flag, number, record, type RecordOf, records, text } from '@/kit/fields'
import { dataOf, http, rowsOf } from '@/community/core/http'
import type { Id, PageQuery } from './arguments'
import { count } from './records/kinds'
import { productDetailFields } from './records/product'

// Flash sales and group buys.

/**
 * Reads a record with a state and a countdown: to the start of an upcoming sale, otherwise to the end. `endsAt` is on
 * this device's clock, which may differ from the back-end's.
 */
const timed =
  <F extends Fields>(fields: F) =>
  (data: DataRecord) => ({
    ...record(fields)(data),
    state: number(data.state),
    endsAt: Date.now() + number(data.seconds_left) * 1000,
  })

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

export const getFlashSessions = () =>
  http.get('/ebapi/seckill_api/seckill_list').then(rowsOf(timed({ time: text, list: records(cardFields) })))

const readFlashSale = timed(productDetailFields)

/** Its record names some fields in its own way. `num` is the most that one purchase may take. */
export const getFlashSale = (id: Id) =>
  http.get('/ebapi/seckill_api/seckill_detail', { id }).then(
    dataOf(({ title, images, sales, num, ...data }) =>
      readFlashSale({
        ...data,
        store_name: title,
        slider_image: images,
        fsales: sales,
        cart_limit: number(num) || 1,
      }),
    ),
  )

export const TeamState = { full: 1, lapsed: 2, running: 3 } as const

const teamFields = {
  id: text,
  /** How many people are missing. */
  count: number,
  /** The viewer is in the team. */
  userBool: flag,
  current_pink_order: text,
  productData: record(cardFields),
  members: records({ id: text, nickname: text, avatar: text }),
}
const readTeam = timed(teamFields)
export type GroupBuyTeam = ReturnType<typeof readTeam>

export const getGroupBuys = (page: PageQuery) =>
  http.get('/ebapi/pink_api/get_combination_list', page).then(rowsOf(record(cardFields)))

export const getGroupBuy = (id: Id) =>
  http.get('/ebapi/pink_api/combination_detail', { id }).then(
    dataOf(
      record({
        ...productDetailFields,
        people: number,
        teams: (value: unknown) => asRecords(value).map(readTeam),
      }),
    ),
  )

export const getTeam = (id: Id) =>
  http
    .get('/ebapi/pink_api/get_pink', { id })
    .then(dataOf(timed({ ...teamFields, hotList: records(cardFields) })))
