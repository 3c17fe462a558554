import { flag, record } from '@/kit/fields'
import { http, infoOf, rowsOf } from '@/community/core/http'
import type { Id } from './arguments'
import { ColumnKind } from './records/column'
import { columnFields } from './records/goods'

// The paid columns that a member has collected.

const favourite = record({ product: record({ ...columnFields, is_buy: flag }) })
export type FavouriteColumn = ReturnType<typeof favourite>['product']

const getList = (is_column: '0' | '1') =>
  http
    .post('/columnapi/column_api/get_collect_list', { is_column })
    .then(rowsOf((row) => favourite(row).product))

/**
 * The columns, then the single items. Their kind tells them apart, whichever of the two lists they come in. Deleted ones,
 * which come without an id, are left out.
 */
export async function getFavouriteColumns(): Promise<FavouriteColumn[][]> {
  const all = (await Promise.all([getList('0'), getList('1')])).flat().filter(({ id }) => id)
  const isColumn = ({ type }: FavouriteColumn) => type === ColumnKind.column
  return [all.filter(isColumn), all.filter((item) => !isColumn(item))]
}

export const removeFavouriteColumn = (id: Id) =>
  http.change('/columnapi/column_api/delCollect', { id }, 'harmless').then(infoOf)
