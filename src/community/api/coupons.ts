import type { DataRecord } from '@/kit/data'
import { flag, number, record, type RecordOf, text } from '@/kit/fields'
import { http, infoOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { PageQuery } from './arguments'

export const couponFields = {
  id: text,
  coupon_title: text,
  coupon_price: text,
  /** The order amount from which it applies. */
  use_min_price: text,
  start_time: text,
  end_time: text,
  /** For a coupon on offer: the member can't receive it (again); `use_title` says why. */
  is_use: flag,
  use_title: siteWord,
}

const heldFields = {
  ...couponFields,
  /** 0 usable, 1 used, 2 expired. The `status` of a coupon on offer would mean something else. */
  status: number,
  use_time: text,
}
export type Coupon = RecordOf<typeof couponFields> & Partial<RecordOf<typeof heldFields>>

const readCoupon = record(couponFields)
/** A coupon on offer has its name in `title`. */
const readOffer = (row: DataRecord) => readCoupon({ ...row, coupon_title: row.title })

const couponSource = (base: string) => ({
  listOffers: ({ page, row }: PageQuery) =>
    http.get(`${base}/get_issue_coupon_list`, { page, limit: row }).then(rowsOf(readOffer)),
  receive: (id: string) => http.change(`${base}/user_get_coupon`, { id }, 'once').then(infoOf),
  listHeld: () => http.get(`${base}/get_use_coupons`).then(rowsOf(record(heldFields))),
})
export type CouponSource = ReturnType<typeof couponSource>

// The mall and the paid columns each have their own coupons.
export const mallCoupons = couponSource('/ebapi/coupons_api')
export const columnCoupons = couponSource('/columnapi/coupons_api')
