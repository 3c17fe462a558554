import { asList, asText, isRecord } from '@/kit/data'
import { flag, number, record, type RecordOf, records, text } from '@/kit/fields'
import { siteWord } from '@/community/core/siteWords'
import { planFields } from './event'
import { addresses, count } from './kinds'

export const pricePlans = record({ item: records(planFields) })

/** Undefined if the shop doesn't say, which isn't sold out. */
const stock = (value: unknown) => (asText(value) ? count(value) : undefined)

const skuFields = {
  unique: text,
  /** The SKU's value in each dimension, in order and joined by commas. */
  suk: text,
  price: text,
  old_price: text,
  member_price: text,
  stock,
  image: text,
  /** What sharing it earns. */
  strip_num: number,
  price_project: pricePlans,
}
export type ProductSku = RecordOf<typeof skuFields>

/** The values of a dimension, as records or as plain texts. */
const values = (value: unknown) => asList(value).map((entry) => asText(isRecord(entry) ? entry.attr : entry))

/** The fields of goods that the specification picker needs. */
export const specFields = {
  image: text,
  price: text,
  ot_price: text,
  member_price: text,
  stock,
  is_member_goods: flag,
  is_member_discount: flag,
  price_project: pricePlans,
  /** The most that one person may buy; 0 is no limit. */
  cart_limit: number,
  skuList: records({ attr_name: siteWord, attr_value: values }),
  skus: records(skuFields),
}
export type SpecProduct = RecordOf<typeof specFields>

const reviewFields = {
  id: text,
  nickname: text,
  avatar: text,
  level: number,
  /** From 1 to 5. */
  star: number,
  comment: text,
  pics: addresses,
  add_time: text,
  suk: text,
  region: siteWord,
  merchant_reply_content: text,
}
export type Review = RecordOf<typeof reviewFields>
export const readReview = record(reviewFields)

export const readReviewCounts = record({
  sum_count: number,
  good_count: number,
  in_count: number,
  poor_count: number,
})
export type ReviewCounts = ReturnType<typeof readReviewCounts>

export interface NewReview {
  goods_star: number
  service_star: number
  content: string
  pics: string[]
}

const serviceFields = { id: text, name: siteWord, icon: text, explain: siteWord }
export type ProductService = RecordOf<typeof serviceFields>

export const readCustomerService = record({
  site_service_avatar: text,
  site_service_nickname: text,
  site_service_identity: text,
  site_service_introduce: text,
  /** The picture of a QR code. */
  service_code: text,
  shop_phone: text,
})
export type CustomerService = ReturnType<typeof readCustomerService>

/** A product as its own page shows it, also in a flash sale or a group buy. */
export const productDetailFields = {
  ...specFields,
  id: text,
  store_name: text,
  slider_image: addresses,
  /** HTML. */
  description: text,
  give_integral: number,
  seller_back: number,
  fsales: count,
  browse: count,
  services: records(serviceFields),
  userCollect: flag,
  /** The viewer has a membership. */
  is_member: flag,
  replyData: record({ count: number, replyChance: number, list: records(reviewFields) }),
  customer_service: readCustomerService,
}
export type MallProduct = RecordOf<typeof productDetailFields>
