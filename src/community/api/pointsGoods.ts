import { numberOr, record, text } from '@/kit/fields'
import { dataOf, http, required, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id } from './arguments'
import { readPointsGoods } from './records/pointsGoods'

const column = record({
  id: text,
  name: siteWord,
  /** 1 lists one card in a line, any other value two. */
  type: numberOr(1),
})

/** The columns of the points shop. */
export const getPointsGoodsList = () =>
  http.post('/shopapi/shop_api/get_column_list', {}).then(required(rowsOf(column)))

/** The goods of a column. */
export const getPointsColumnList = ({
  id,
  page = 1,
  limit = 20,
}: {
  id: Id
  page?: number
  limit?: number
}) => http.post('/shopapi/shop_api/get_shop_column_list', { id, page, limit }).then(rowsOf(readPointsGoods))

export const getPointsGoodsDetail = ({ id }: { id: Id }) =>
  http.post('/shopapi/shop_api/get_goods_detail', { id }).then(required(dataOf(readPointsGoods)))
