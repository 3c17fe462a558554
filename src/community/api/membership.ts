import { asRecord, asText } from '@/kit/data'
import { flag, number, optionalNumber, record, text } from '@/kit/fields'
import { serviceClock } from '@/kit/serviceTime'
import { dateFormat } from '@/community/core/format'
import { dataOf, http, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id } from './arguments'
import { placedOrder } from './placedOrders'
import { readColumn, readProduct } from './records/goods'
import { id } from './records/kinds'

// Paid membership.

/** In China, as "2026-06-30". */
const dayOf = (time?: number) => dateFormat(serviceClock(time).getTime()).slice(0, 10)

/** Resolves with undefined, or is refused, for someone who never had a membership. */
export const getMembershipInfo = () =>
  http.get('/agapi/membership/get_membership_info').then(
    dataOf((data) => {
      const seconds = number(data.expire_time)
      /** "" for a permanent one. */
      const expire_time = seconds ? dayOf(seconds * 1000) : id(data.expire_time)
      /** 1 while it is valid, which the date alone may have to tell. */
      const status = optionalNumber(data.status) ?? Number(expire_time >= dayOf())
      return expire_time || status ? { expire_time, status } : undefined
    }),
  )

const plan = record({
  id: text,
  name: siteWord,
  status: flag,
  selling_price: text,
  origin_price: text,
  is_show_origin: flag,
  is_recommend: number,
  /** The plan expires. */
  finite: flag,
})
export type MembershipPlan = ReturnType<typeof plan>
export const getMembershipItem = () => http.get('/agapi/membership/get_item').then(rowsOf(plan))

const right = record({
  id: text,
  alias: siteWord,
  icon: text,
  sort: number,
  /** 1 opens `url`, 2 the page that shows `content`. */
  jump: number,
  /** A label, "||" and the target, perhaps with "||blank". */
  url: text,
  content: text,
})
export type MembershipRight = ReturnType<typeof right>
export const getMembershipRight = () => http.get('/agapi/membership/get_right').then(rowsOf(right))

export const getMemberAgreement = () =>
  http.get('/agapi/membership/get_agreement').then(dataOf(record({ name: siteWord, content: text })))

/** @public */
export const getMemberSetting = () =>
  http
    .get('/agapi/membership/get_setting')
    .then(dataOf(record({ name: text, background: text, is_open: flag })))

export const getMemberProduct = () => http.get('/agapi/membership/get_product').then(rowsOf(readProduct))
export const getMemberColumn = () => http.get('/agapi/membership/get_column').then(rowsOf(readColumn))

const purchase = record({
  id: text,
  item_name: siteWord,
  price: text,
  create_time_format: text,
  /** Granted by the community, not bought. */
  get_way: flag,
})
const purchases = rowsOf(purchase)

export const getMembershipHistory = () => http.get('/agapi/membership/get_history').then(purchases)

/**
 * Orders that still wait to be paid.
 * @public
 */
export const getMemberOrder = () => http.get('/agapi/membership/get_order').then(purchases)

/** Previews the order for a plan; its key can be used for one order. */
export const confirmOrder = (id: Id) =>
  http.change('/agapi/membership/confirm_order', { id }, 'harmless').then(
    dataOf(({ item_info, order_key }) => ({
      item_info: record({ id: text, selling_price: text })(asRecord(item_info)),
      order_key: asText(order_key),
    })),
  )

/** `order_key` is sent as `encrypt` returns it, and `payPrice` is what the page shows. Resolves with the order. */
export const createOrder = ({ id, order_key, payPrice }: { id: Id; order_key: string; payPrice: string }) =>
  http
    .change('/agapi/membership/create_order', { id, order_key, payPrice }, { once: { id, payPrice } })
    .then(placedOrder(({ order_id }) => asText(order_id)))
