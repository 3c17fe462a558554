import { flag, number, record, text } from '@/kit/fields'
import { dataOf, http, Refused, rowsOf } from '@/community/core/http'
import { removeFavouriteColumn } from './columnFavourites'
import { collectDelete } from './mallGoods'
import { readProduct } from './records/goods'

// What the mall knows about a member.

const favouriteFields = record({ pid: text, image: text, store_name: text, price: text, is_zg: flag })
export type Favourite = ReturnType<typeof favouriteFields> & { key: string }

/** `is_zg` marks a paid column. One may have the same `pid` as a product; `key` tells them apart. */
function favourite(row: unknown): Favourite {
  const fields = favouriteFields(row)
  return { ...fields, key: `${fields.is_zg ? 'column' : 'product'}:${fields.pid}` }
}

/** The member's favourite goods. */
export const getFavorite = ({ page }: { page: number }) =>
  http.post('/ebapi/user_api/get_favorite', { page }).then(rowsOf(favourite))

/**
 * The mall takes the ids of products and columns alike. A column that shares its id with a listed product leaves only
 * through the columns' own request, or the product would go with it.
 */
export async function removeFavourites(listed: Favourite[], keys: string[]): Promise<void> {
  const removed = listed.filter(({ key }) => keys.includes(key))
  const isProduct = (id: string) => listed.some(({ pid, is_zg }) => !is_zg && pid === id)
  const ids = removed.flatMap(({ pid, is_zg }) => (is_zg && isProduct(pid) ? [] : pid))
  if (ids.length) await collectDelete(ids.join(','))
  const removeColumn = (id: string) =>
    removeFavouriteColumn(id).catch((reason) => {
      // The mall has removed it already.
      if (!(reason instanceof Refused && ids.includes(id))) throw reason
    })
  await Promise.all(removed.flatMap(({ pid, is_zg }) => (is_zg ? removeColumn(pid) : [])))
}

const orderCounts = record({
  non_payment: number,
  need_send_order: number,
  wait_order: number,
  need_evaluate_order: number,
  refund_order: number,
})
export type OrderCounts = ReturnType<typeof orderCounts>

export const getebapiNum = () => http.post('/ebapi/user_api/get_order_num').then(dataOf(orderCounts))

/**
 * The counts of the orders that a distributor has referred.
 * @public
 */
export const getUserOrderNum = () => http.post('/shareapi/user/getUserOrderNum').then(dataOf(orderCounts))

interface Paged {
  page: number
  limit: number
}

/**
 * The goods that earn distributors a commission.
 * @public
 */
export const sellerGoodsList = ({ page, limit }: Paged) =>
  http.post('/shareapi/goods/product_list', { page, limit }).then(rowsOf(readProduct))

/**
 * What the member has bought.
 * @public
 */
export const getUserBuyGoods = ({ page, limit }: Paged) =>
  http.post('/ebapi/user_api/get_buy_goods', { page, limit }).then(rowsOf(readProduct))
