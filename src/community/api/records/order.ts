import { flag, number, record, records, text } from '@/kit/fields'
import { siteWord } from '@/community/core/siteWords'
import { couponFields } from '../coupons'
import { planFields } from './event'
import { id } from './kinds'

export const readCartItem = record({
  id: text,
  productInfo: record({ id: text, image: text, store_name: text }),
  sku: text,
  cart_num: number,
  /** 0 is no limit. */
  cart_limit: (value: unknown) => Math.trunc(number(value)),
  truePrice: text,
  trueStock: number,
})
export type CartItem = ReturnType<typeof readCartItem>

const amountFields = {
  pay_price: text,
  /** Points that are part of the price, and their name. */
  pay_integral: number,
  integral_name: siteWord,
}

/** What an order would cost, with the coupon and the points switch as the back-end has applied them. */
export const readOrderQuote = record({
  ...amountFields,
  cartInfo: records({
    id: text,
    productInfo: record({ image: text, store_name: text, price_project: record(planFields) }),
    sku: text,
    realPrice: text,
    cart_num: number,
  }),
  priceGroup: record({ totalPrice: text, vipPrice: text, storePostage: text }),
  couponList: records(couponFields),
  couponId: id,
  scoreSet: record({ score_on: number, score_buy_name: siteWord }),
  /** What the points switch takes off, and for how many points. */
  deduction: record({ points: number, price: text }),
  useIntegral: flag,
})
export type OrderQuote = ReturnType<typeof readOrderQuote>

/** The values of `_status._type`. */
export const OrderStage = {
  unpaid: 0,
  unshipped: 1,
  shipped: 2,
  received: 3,
  done: 4,
  refunding: -1,
  refunded: -2,
  cancelled: -3,
} as const

const readLines = records({
  unique: text,
  cart_num: number,
  is_reply: flag,
  productInfo(value: unknown) {
    const spec = { suk: text, price: text }
    const info = record({
      ...spec,
      id: text,
      image: text,
      store_name: text,
      name: text,
      attrInfo: record(spec),
    })
    const { attrInfo, name, ...product } = info(value)
    return { ...product, ...(attrInfo.price ? attrInfo : {}), store_name: product.store_name || name }
  },
})

/** A line that comes without an id is told from the others by its place. */
const orderLines = (value: unknown) =>
  readLines(value).map((line, place) => ({ ...line, unique: line.unique || String(place) }))

export const readMallOrder = record({
  ...amountFields,
  order_id: text,
  _status: record({ _type: number, _title: siteWord, _msg: siteWord, _payType: siteWord }),
  _add_time: text,
  add_time_y: text,
  add_time_h: text,
  paid: flag,
  /** From 2 on the parcel has been sent. */
  status: number,
  real_name: text,
  user_phone: text,
  user_address: text,
  cartInfo: orderLines,
  total_num: number,
  total_price: text,
  vip_price: text,
  pay_postage: text,
  coupon_price: text,
  deduction_price: text,
  mark: text,
  /** The team of a group buy, and whether it still waits for people. */
  pink_id: id,
  is_grouping: flag,
  delivery_name: text,
  delivery_id: text,
  refund_reason: siteWord,
  refund_explain: text,
})
export type MallOrder = ReturnType<typeof readMallOrder>
export type MallOrderLine = MallOrder['cartInfo'][number]
