import { asRecord, asText } from '@/kit/data'
import { flag, given, number, numberOr, record, type RecordOf, records, text } from '@/kit/fields'
import { fileAddress } from '@/community/core/appConfig'
import { siteWord } from '@/community/core/siteWords'
import { addresses, count, id } from './kinds'
import { pricePlans } from './product'

/** A single item has the kind of its content; the search's filter is the kind plus one. */
export const ColumnKind = { column: 0, article: 1, audio: 2, video: 3 } as const

/** The `cash_type` of a price in money. Any other is in tokens. */
export const MONEY = 1

const entry = record({ id, type: number, name: text, img: fileAddress, create_time: text })

/** The back-end has three names for the trial flag. */
export function readCatalogueEntry(value: unknown) {
  const { is_trial, is_read, trail } = asRecord(value)
  return { ...entry(value), is_trial: [is_trial, is_read, trail].some((sent) => flag(sent)) }
}
export type ColumnCatalogueEntry = ReturnType<typeof readCatalogueEntry>

export const readColumnGoods = record({
  id: text,
  type: number,
  name: text,
  images: addresses,
  /** HTML. */
  introduction: text,
  price: text,
  ot_price: text,
  member_price: text,
  cash_type: numberOr(MONEY),
  is_free: given,
  is_member_goods: flag,
  is_member_discount: flag,
  price_project: pricePlans,
  /** What sharing it earns. */
  seller_back: number,
  score: number,
  score_name: siteWord,
  sales: count,
  read_count: count,
  create_time: text,
  author: record({ uid: id, avatar: text, nickname: text, summary: text, signature: text }),
  is_collect: flag,
  /** The viewer has bought it. */
  is_set: flag,
  is_book_shelf: flag,
  /** The viewer has a membership. */
  is_member: flag,
  /** The issue that the viewer read last, or the first one. */
  current: readCatalogueEntry,
})
export type ColumnGoods = ReturnType<typeof readColumnGoods>

const body = record({ content: text, info: text, media_url: text, is_cloud: flag, browse_num: count })

const readContent = (value: unknown) => ({ ...readCatalogueEntry(value), ...body(value) })
/** `content`, `info` and `media_url` are empty unless the item is bought, free or on trial. */
export type ColumnContent = ReturnType<typeof readContent>

/** One item with its place in its column. `last` and `next` have no id at either end. */
export const readReading = record({
  /** False if the column has no such item. */
  contentShow: given,
  /** The viewer may read it. */
  isReady: flag,
  contentPhase: number,
  contentData: readContent,
  columnDetail: readColumnGoods,
  last: readCatalogueEntry,
  next: readCatalogueEntry,
})
export type Reading = ReturnType<typeof readReading>

export const readReaderComment = record({
  id: text,
  uid: id,
  avatar: text,
  icon: text,
  nickname: text,
  is_red: flag,
  comment: text,
  /** In Unix seconds. */
  add_time: number,
  user_home: record({ region: siteWord }),
  /** The viewer has liked it. */
  zan: flag,
  /** The number of likes, despite its name. */
  is_zan: count,
})
export type ReaderComment = ReturnType<typeof readReaderComment>

export const ColumnOrderState = { unpaid: 0, paid: 1, delivered: 2, unreviewed: 3, done: 4 } as const

const orderedGoods = record({
  id: text,
  type: number,
  image: text,
  store_name: text,
  name: text,
  price: text,
  cash_type: numberOr(MONEY),
})

/** The title has a name of its own in a settlement. */
function readOrderedGoods(value: unknown) {
  const { storeName, ...goods } = asRecord(value)
  return orderedGoods({ store_name: storeName, ...goods })
}

export const orderLineFields = {
  productInfo: readOrderedGoods,
  sku: siteWord,
  truePrice: text,
  cart_num: number,
}
export type ColumnOrderLine = RecordOf<typeof orderLineFields>

const order = record({
  order_id: text,
  cartInfo: records(orderLineFields),
  combination_id: id,
  seckill_id: id,
  _add_time: text,
  _status: record({ _type: number, _title: siteWord, _msg: siteWord }),
  total_num: number,
  total_price: text,
  coupon_price: text,
  pay_price: text,
  /** Points on top of the price. */
  pay_integral: number,
  integral_name: siteWord,
})

/** Lists send the amount in two parts: "94" and "00". */
export function readColumnOrder(value: unknown) {
  const { totalPrice, totalPriceDigit } = asRecord(value)
  const parts = [totalPrice, totalPriceDigit].map((part) => asText(part)).filter(Boolean)
  const read = order(value)
  return { ...read, pay_price: read.pay_price || parts.join('.') }
}
export type ColumnOrder = ReturnType<typeof readColumnOrder>
