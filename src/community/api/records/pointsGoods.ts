import { flag, number, optionalNumber, record, records, text, texts } from '@/kit/fields'
import { planFields } from './event'

export const readPointsGoods = record({
  id: text,
  store_name: text,
  image: text,
  image_150: text,
  image_350: text,
  slider_image: texts,
  /** HTML. */
  description: text,
  /** Only the first plan counts. */
  price_project: record({ item: records(planFields) }),
  /** Handed over as an exchange code, without address or postage. */
  is_virtual: flag,
  postage: text,
  /** Undefined if the shop doesn't say. */
  stock: optionalNumber,
  sales: number,
  /** Added to `sales` for display. */
  ficti: number,
})
export type PointsGoods = ReturnType<typeof readPointsGoods>
