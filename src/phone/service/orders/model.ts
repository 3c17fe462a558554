import type { DataRecord } from '@/kit/data'
import { optionalNumber, readAll, record, records, text } from '@/kit/fields'
import { t } from '@/kit/text'
import { formatPrice } from '../price'

/** Values of `orderSource`. */
export const RESERVATION = 1
export const SMART_SERVICE = 2

/** Values of `orderStatus`. */
export const UNPAID = 0
export const PAID = 1

/** WeChat app pay, the only method on offer. */
export const PAY_METHOD = 'wx_app'

/** By `orderStatus`. */
const STATE_TEXTS = Array.from({ length: 11 }, (_, state) => `app.orderState${state}`)

const ORDER_FIELDS = {
  id: text,
  /** The id that a deletion takes. */
  orderItemId: text,
  orderStatus: optionalNumber,
  orderSource: optionalNumber,
  skuName: text,
  skuMainImgUrl: text,
  carModelName: text,
  carVin: text,
  carModelId: text,
  spuId: text,
  spuDescription: text,
  /** In yuan. */
  depositAmount: optionalNumber,
  orderAmountTotal: optionalNumber,
  createTime: text,
  payTime: text,
  orderTime: text,
  innerOrderNo: text,
  payTypeDesc: text,
}

export type ServiceOrder = ReturnType<typeof readOrder>
export function readOrder(row: DataRecord) {
  const order = readAll(ORDER_FIELDS, row)
  // A payment request sends the whole row back.
  return { ...order, priceStr: formatPrice(order.depositAmount || order.orderAmountTotal, 2), raw: row }
}

export function stateTextOf({ orderStatus = -1 }: ServiceOrder): string {
  const key = STATE_TEXTS[orderStatus]
  return key ? t(key) : '--'
}

/** A package of the connected service, or a variant of a vehicle that can be reserved. */
export type ServiceProduct = ReturnType<typeof readProduct>
export const readProduct = record({
  id: text,
  skuName: text,
  skuMainImgUrl: text,
  salesPriceStr: text,
  depositAmount: optionalNumber,
  spuDescription: text,
  attrList: records({
    id: text,
    attributeName: text,
    attributeValue: text,
    icon_url_theme_light: text,
    icon_url_theme_dark: text,
  }),
})

/** What to order: a product, and for a package the vehicle that it serves. */
export interface OrderWish {
  skuId: string
  orderSource: number
  carVin?: string
}
