/*
 * Lists a rider's favourite courses, split into columns (type 0) and single items, and removes
 * them. Favourites are shared with other goods, so both routes use the is_zg mark to pick out
 * courses.
 */
import { asNumber } from '@/kit/data'
import { answers } from '../frame'
import { ownsColumn } from '../world/community/columns/shelves'
import { columns } from '../world/community/goods'
import { favourites, removeFrom } from '../world/community/mall/marks'
import { bit, columnRecord } from '../world/community/records'

export default answers({
  'POST /columnapi/column_api/get_collect_list': ({ world, rider, data, origin }) =>
    favourites(world, rider.userId)
      .flatMap(({ pid, is_zg }) => columns.filter(({ id }) => is_zg && id === pid))
      .filter(({ type }) => bit(!type) === asNumber(data.is_column))
      .map((column) => ({
        product: { ...columnRecord(column, origin), is_buy: ownsColumn(world, rider.userId, column) },
      })),
  'POST /columnapi/column_api/delCollect'({ world, rider, data }) {
    // Testing is_zg as well keeps a favourite of another sort with the same pid from being
    // removed.
    removeFrom(favourites(world, rider.userId), ({ pid, is_zg }) => is_zg === 1 && pid === asNumber(data.id))
    return { info: '取消收藏成功' }
  },
})
