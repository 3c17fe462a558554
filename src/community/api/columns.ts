import { number, record, text } from '@/kit/fields'
import { dataOf, http, infoOf, pageOf, required, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id, PageQuery } from './arguments'
import { readCatalogueEntry, readColumnGoods, readReaderComment, readReading } from './records/column'
import { columnFields, readColumn } from './records/goods'
import { readReview, readReviewCounts } from './records/product'

// The paid columns: finding, reading and discussing them.

/** `type` 1 shows one card in a line, any other two. */
const knowledgeClass = record({ id: text, name: siteWord, type: number })
export type KnowledgeClass = ReturnType<typeof knowledgeClass>

export const knowledgeIndex = () =>
  http.post('/columnapi/Column_Api/index').then(required(rowsOf(knowledgeClass)))

export const knowledgeColumn = (query: PageQuery & { id: Id }) =>
  http.post('/columnapi/column_api/get_class_list', query).then(rowsOf(readColumn))

const summary = record({
  ...columnFields,
  store_info: text,
  test_nickname: text,
  /** The latest issue. */
  num_q: number,
  /** The commission for one sale. */
  income: text,
})
export type ColumnSummary = ReturnType<typeof summary>

/** Ten rows a page. */
export const getCategoryColumns = ({ page, category_id }: { page: number; category_id: Id }) =>
  http
    .post('/columnapi/column_api/search', { page, keyword: '', type: 0, order: '', category_id })
    .then(pageOf(summary))

/** The columns that earn distributors a commission. */
export const sellerColumnGoodsList = (query: PageQuery & { keyword?: string; order?: string }) =>
  http.post('/shareapi/goods/column_list', query).then(pageOf(summary))

export const getColumnGoods = (id: Id) =>
  http.post('/columnapi/column_api/details', { id }).then(required(dataOf(readColumnGoods)))

export type CatalogueOrder = 'sort asc,create_time asc' | 'sort desc,create_time desc'

export const getCatalogue = (query: PageQuery & { id: Id; order: CatalogueOrder }) =>
  http.post('/columnapi/column_api/get_catalog', query).then(pageOf(readCatalogueEntry))

/** Without `content_id`, the column's current issue. A `preview` doesn't count as reading. */
export const getReading = (query: { id: Id; content_id?: Id; preview?: 1 }) =>
  http.post('/columnapi/column_api/get_content', query).then(dataOf(readReading))

export const collectColumn = (id: Id) =>
  http.change('/columnapi/column_api/addCollect', { id }, 'harmless').then(infoOf)

export const addBookShelf = (id: Id) =>
  http.change('/columnapi/user_api/add_book_shelf', { id }, 'harmless').then(infoOf)

export const subscribeFreeColumn = (id: Id) =>
  http.change('/columnapi/user_api/subscribe', { id }, 'harmless').then(infoOf)

/** A deleted column leaves an entry without an id, which still counts towards its page. */
const products = rowsOf(({ product }) => readColumn(product))

export type ShelfOrder = 'create_time desc' | 'read_time desc'

export const getUserBuyBookGoods = (
  query: PageQuery & { is_column: 0 | 1; keyword: string; order: ShelfOrder },
) => http.post('/columnapi/user_api/get_buy_goods', query).then(products)

/** The columns that the member has bought or saved, the most recently read first. */
export const getBookShelf = (page: PageQuery) =>
  http.post('/columnapi/user_api/get_book_shelf', page).then(products)

export const getReaderComments = (query: PageQuery & { content_id: Id }) =>
  http.post('/columnapi/column_api/get_comments', query).then(pageOf(readReaderComment))

export const addReaderComment = (comment: { content_id: Id; comment: string }) =>
  http.change('/columnapi/user_api/add_comment', comment, 'once').then(infoOf)

export const likeReaderComment = (id: Id, isOn: boolean) =>
  http.change('/columnapi/user_api/zan_comment', { id, zan: Number(isOn) }, 'harmless').then(infoOf)

export const getColumnReviews = (query: PageQuery & { id: Id; type: number }) =>
  http.post('/columnapi/column_api/product_reply_list', query).then(rowsOf(readReview))

export const getColumnReviewCounts = (id: Id) =>
  http.post('/columnapi/column_api/product_reply_count', { id }).then(dataOf(readReviewCounts))
