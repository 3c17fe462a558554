import { asRecord, type DataRecord } from '@/kit/data'
import { flag, given, number, readAll, record, records, text } from '@/kit/fields'
import { dataOf, http, infoOf, pageOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id } from './arguments'
import { placedOrder } from './placedOrders'

// Blind boxes, treasure hunts and the daily fortune.

const prizeFields = {
  /** 1 a course, otherwise goods that are shipped. */
  type: number,
  title: text,
  logo: text,
  price: text,
}
const readPrize = record(prizeFields)
export type Prize = ReturnType<typeof readPrize>

const readWinner = record({ nickname: text, avatar_35: text })
export type Winner = ReturnType<typeof readWinner>

const readBox = record({
  id: text,
  title: text,
  price: text,
  /** The reward for sharing it, in yuan. */
  sale_back: number,
  goods: records({
    ...prizeFields,
    content: text,
    /** The id of the mall's product, or of the column. */ product_id: text,
    column_type: text,
  }),
})
export type BlindBox = ReturnType<typeof readBox>

const readWin = record({ id: text, goods_info: readPrize, price: text, user: readWinner })
export type BlindBoxWin = ReturnType<typeof readWin>

const readNewOrder = record({ orderId: text, title: siteWord, money: text, successTip: siteWord })
export type NewOrder = ReturnType<typeof readNewOrder>

const orderFields = {
  order_id: text,
  /** 5 awaits the draw, 4 the claim, 3 dispatch, 2 receipt; 1 is finished, 0 lost, -1 closed. */
  order_status: number,
  create_time_show: text,
}
const detailFields = {
  ...orderFields,
  /** 0 goods, 1 a course. */
  goods_type: number,
  check_time_show: text,
  delivery_time_show: text,
  user_name: text,
  user_phone: text,
  user_address: text,
  /** "" before dispatch, "express" for a parcel, or the name of another way. */
  delivery_type: text,
  delivery_name: text,
  delivery_id: text,
  ShipperCode: text,
  order_sn: text,
  /** Of a box: the amount in yuan, and the way it was paid. */
  price: text,
  pay_type: siteWord,
  /** Of a hunt: the points paid. */
  pay_info: record({ score: text, name: siteWord }),
}

const readBoxOrder = (data: DataRecord) => ({
  ...readAll(detailFields, data),
  prize: readPrize(asRecord(data.box_data).goods_info),
})
/** The order of a box or of a treasure hunt. */
export type PrizeOrder = ReturnType<typeof readBoxOrder>

const readLootOrder = (data: DataRecord): PrizeOrder => ({
  ...readAll(detailFields, data),
  prize: readPrize(asRecord(data.loot_data).loot_info),
})

const readCourse = record({
  id: text,
  name: text,
  image: text,
  is_column: flag,
  /** Of a single item: 1 text, 2 audio, 3 video. */
  type: number,
  price: text,
  ot_price: text,
  author: record({ nickname: text }),
})
export type CoursePrizeOption = ReturnType<typeof readCourse>

const readLoot = record({
  id: text,
  title: text,
  logo: text,
  price: text,
  /** The points that one entry costs, and their name. */
  score: text,
  flag_name: siteWord,
  user_num: number,
  need_num: number,
  /** 2 not drawn yet, 1 drawn. */
  status: number,
  is_end: given,
  end_time_show: siteWord,
  /** The winning number. */
  open_num: text,
  /** The last participation. */
  prize: record({ create_time: text, time_str: text }),
  /** The public lottery draw that goes into the winning number. */
  ticket_title: siteWord,
  ticket_time: text,
  ticket: text,
  open_user: readWinner,
  /** HTML. */
  content: text,
})
export type LootItem = ReturnType<typeof readLoot>

/** `status` is 2 before the draw, then 1 won, 0 lost or -1 cancelled. */
const numberFields = { num: text, create_time_show: text, status: number }
const readNumber = record(numberFields)
export type LootNumber = ReturnType<typeof readNumber>

export interface Claim {
  order_id: string
  real_name: string
  phone: string
  address: string
  remark: string
}

const box = (path: string, data?: object) => http.post(`/agapi/box/${path}`, data)
const loot = (path: string, data?: object) => http.post(`/agapi/loot/${path}`, data)

export const getIndexList = (page: number, row: number) => box('wins', { page, row }).then(rowsOf(readWin))
export const getRecommendList = () => box('recommended').then(rowsOf(readBox))
export const getSeller = () => box('seller').then(dataOf(({ is_seller }) => flag(is_seller)))
export const cateList = () => box('categories').then(rowsOf(record({ id: text, title: siteWord })))

/** Category 0 stands for all. */
export const getCateList = (cate_id: Id, page: number, row: number) =>
  box('list', { cate_id, page, row }).then(rowsOf(readBox))

export const getBoxInfo = (id: Id) => box('info', { id }).then(dataOf(readBox))

/** The latest draws that aren't among `shownIds`. */
export const getLogList = (id: Id, shownIds: string[]) =>
  box('draws', { id, ids: shownIds.join(',') }).then(rowsOf(readWin))

/** Refused if `payPrice` is no longer the price. */
export const createOrder = (order: { id: Id; payPrice: string }) =>
  http.change('/agapi/box/create_order', order, 'once').then(placedOrder(readNewOrder))
export const getOrderInfo = (order_id: string) => box('order', { order_id }).then(dataOf(readBoxOrder))

export const my_list = (page: number, row: number) =>
  box('orders', { page, row }).then(rowsOf(record({ ...orderFields, goods_info: readPrize, price: text })))

export const getAwardGoods = (claim: Claim) =>
  http.change('/agapi/box/claim_goods', claim, 'once').then(infoOf)
export const getSetReceipt = (order_id: string) =>
  http.change('/agapi/box/receive', { order_id }, 'once').then(infoOf)

export const getColumnList = (order_id: string, page: number, keyword: string) =>
  box('courses', { order_id, page, keyword }).then(pageOf(readCourse))

export const getAwardColumn = (order_id: string, column_id: Id) =>
  http.change('/agapi/box/claim_course', { order_id, column_id }, 'once').then(infoOf)

export const lootList = () => loot('recommended').then(rowsOf(readLoot))
export const getIndexLootList = (page: number, row: number) =>
  loot('wins', { page, row }).then(rowsOf(readLoot))

export const getList = (status: number, page: number, row: number) =>
  loot('list', { status, page, row }).then(rowsOf(readLoot))

export const getInfo = (id: Id) => loot('info', { id }).then(dataOf(readLoot))
export const getMyLog = (id: number) => loot('numbers', { id }).then(rowsOf(readNumber))

interface HuntEntry {
  id: Id
  /** The points that the page has shown; refused if the price has changed. */
  payPrice: string
}

/**
 * Takes the points and gives a number. `owned` counts those that the member has seen, so each is a wish of its own. A new
 * price doesn't make it another one.
 */
export const createLootOrder = (entry: HuntEntry, owned: number) =>
  http.change('/agapi/loot/join', entry, { once: { id: entry.id, owned } }).then(infoOf)

export const myLootList = (page: number, row: number) =>
  loot('orders', { page, row }).then(
    rowsOf(record({ ...orderFields, loot_data: readPrize, logs: records(numberFields) })),
  )

export const getLootOrderInfo = (order_id: string) => loot('order', { order_id }).then(dataOf(readLootOrder))
export const getGoods = (claim: Claim) => http.change('/agapi/loot/claim_goods', claim, 'once').then(infoOf)
export const setReceipt = (order_id: string) =>
  http.change('/agapi/loot/receive', { order_id }, 'once').then(infoOf)

/** `sex` is 0 for a man and 1 for a woman. */
export const createLuckOrder = (sex: number, birthday: string) =>
  http.change('/agapi/luck/create_order', { sex, birthday }, 'once').then(placedOrder(readNewOrder))

/** 0 while the order is unpaid. */
export const getLuckNum = (order_id: string) =>
  http.post('/agapi/luck/result', { order_id }).then(dataOf(({ luck_num }) => number(luck_num)))
