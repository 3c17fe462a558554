import { flag, number, record, type RecordOf, text } from '@/kit/fields'
import { siteWord } from '@/community/core/siteWords'
import { count, id } from './kinds'

const cardFields = {
  id: text,
  image: text,
  image_150: text,
  store_name: text,
  name: text,
  price: text,
  is_free: flag,
  member_price: text,
  is_member_goods: flag,
  is_member_discount: flag,
  /** Points that a purchase gives back. */
  score: number,
  sales: count,
}

/** A product of the mall. */
export const productFields = { ...cardFields, ot_price: text, stock: count }
export type MallProductCard = RecordOf<typeof productFields>
export const readProduct = record(productFields)

/** A column: paid content to read, hear or watch. */
export const columnFields = {
  ...cardFields,
  /** 0 in issues, 1 article, 2 audio, 3 video. */
  type: number,
  free_show: flag,
  author: record({ nickname: text }),
  cate_name: siteWord,
  product_count: count,
  author_id: id,
  category_id: id,
}
export type ColumnCard = RecordOf<typeof columnFields>
export const readColumn = record(columnFields)
