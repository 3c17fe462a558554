/*
 * Answers with pages of goods, each turned into a record for the caller's origin, and with order
 * counts that are zero for every rider.
 */
import { answers, type Call } from '../frame'
import { rowsOfPage } from '../paging'
import { goods } from '../world/community/goods'
import { goodsRecord } from '../world/community/records'

const goodsRows = (call: Call, found = goods) =>
  rowsOfPage(found, call.data).map((entry) => goodsRecord(entry, call.origin))

const counts = { non_payment: 0, need_send_order: 0, wait_order: 0, need_evaluate_order: 0, refund_order: 0 }

export default answers({
  'POST /shareapi/user/getUserOrderNum': () => counts,
  'POST /shareapi/goods/product_list': (call) => goodsRows(call),
})
