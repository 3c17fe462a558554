import { flag, record } from '@/kit/fields'
import { http, infoOf, rowsOf } from '@/community/core/http'
import type { Id } from './arguments'
import { columnFields } from './records/goods'

// The paid columns that a member has collected.

const favourite = record({ product: record({ ...columnFields, is_buy: flag }) })
export type FavouriteColumn = ReturnType<typeof favourite>['product']

/** `is_column`, despite its name: "0" for columns, "1" for single items. */
export const getFavouriteColumns = (is_column: '0' | '1') =>
  http
    .post('/columnapi/column_api/get_collect_list', { is_column })
    .then(rowsOf((row) => favourite(row).product))

export const removeFavouriteColumn = (id: Id) =>
  http.post('/columnapi/column_api/delCollect', { id }).then(infoOf)
