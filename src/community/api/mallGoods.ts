import { asRecord, asRecords, asText, type DataRecord } from '@/kit/data'
import { number, optionalNumber, record, records, text } from '@/kit/fields'
import { fileAddress } from '@/community/core/appConfig'
import { dataOf, entriesOf, http, infoOf, pageOf, required, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id, PageQuery } from './arguments'
import { couponFields } from './coupons'
import { readColumn, readProduct } from './records/goods'
import { titleText } from './records/kinds'
import { productDetailFields, readReview, readReviewCounts } from './records/product'

/** `type` 1 shows one card in a line, any other two. */
const kind = record({ id: text, title: siteWord, type: number })
export type ShopKind = ReturnType<typeof kind>

/** The tabs of the mall's front page. */
export const getStoreSet = () => http.post('/ebapi/public_api/get_store_set').then(required(rowsOf(kind)))

export const getKindGoods = ({ cid, page, row }: PageQuery & { cid: Id }) =>
  http.post('/ebapi/store_api/get_product_list', { cid, page, limit: row }).then(rowsOf(readProduct))

export interface ProductFilter {
  keyword?: string
  /** The category; 0 is all. */
  sid?: Id
  recommend_sell?: 1
  salesOrder?: '' | 'desc'
  priceOrder?: '' | 'asc' | 'desc'
  news?: '' | 1
}

export const getProductList = ({ row, ...query }: PageQuery & ProductFilter) =>
  http.get('/ebapi/store_api/get_product_list', { ...query, limit: row }).then(rowsOf(readProduct))

export const getRecommendedGoods = (type: Id) =>
  http.get('/ebapi/public_api/get_index_groom_list', { type }).then(rowsOf(readProduct))

export const getHotGoodsSearches = () =>
  http.get('/ebapi/store_api/get_hot_search').then(entriesOf(titleText))

export interface GoodsCategory {
  id: string
  /** As the back-end has it, which also searches for it: show its `siteWord`. */
  cate_name: string
  pic: string
  /** Undefined if the back-end doesn't say. */
  product_count?: number
  child: GoodsCategory[]
}

const category = (row: DataRecord): GoodsCategory => ({
  ...record({ id: text, cate_name: text, pic: fileAddress, product_count: optionalNumber })(row),
  child: asRecords(row.child).map(category),
})

export const getGoodsCategories = (type: 'product' | 'knowledge') =>
  http
    .post(
      type === 'knowledge'
        ? '/columnapi/column_api/get_type_column'
        : '/ebapi/store_api/get_product_category',
    )
    .then(rowsOf(category))

export interface ColumnFilter {
  keyword?: string
  /** 0 all, 1 columns, 2 articles, 3 audio, 4 video. */
  type?: number
  /** "" is the newest first. */
  order?: '' | 'price asc' | 'price desc' | 'sales desc'
  category_id?: Id
}

/** Ten rows a page. `isEmpty` marks goods that have no content yet. */
export const searchColumns = ({
  page,
  keyword = '',
  type = 0,
  order = '',
  category_id = 0,
}: ColumnFilter & { page: number }) =>
  http.post('/columnapi/column_api/search', { page, keyword, type, order, category_id }).then(
    pageOf((row) => {
      const card = readColumn(row)
      return {
        ...card,
        name: card.name || card.store_name,
        ot_price: asText(row.ot_price),
        isEmpty: row.product_count === '' || optionalNumber(row.product_count) === 0,
      }
    }),
  )
export type KnowledgeGoodsCard = Awaited<ReturnType<typeof searchColumns>>['rows'][number]

export const getProduct = (id: Id) =>
  http
    .get('/ebapi/store_api/details', { id })
    .then(required(dataOf(record({ ...productDetailFields, couponList: records(couponFields) }))))

export const getProductReviews = (query: PageQuery & { id: Id; type: number }) =>
  http.get('/ebapi/store_api/product_reply_list', query).then(rowsOf(readReview))

export const getProductReviewCounts = (id: Id) =>
  http.get('/ebapi/store_api/product_reply_count', { id }).then(dataOf(readReviewCounts))

export const collectProduct = (productId: Id) =>
  http.change('/ebapi/store_api/collect_product', { productId }, 'harmless').then(infoOf)

/** `productId` may be several ids, joined by commas. */
export const collectDelete = (productId: Id) =>
  http.change('/ebapi/store_api/collectDelete', { productId }, 'harmless').then(infoOf)

/** A product that has left the shelves comes as an empty record, and so has no `id`. */
const visitDay = record({
  id: text,
  time: text,
  goodsList: records({
    id: text,
    product_id: text,
    store_data: record({ image: text, store_name: text, price: text }),
  }),
})
export type VisitDay = ReturnType<typeof visitDay>

/** A page of days. `count` is the number of products on all of them. */
export const getVisits = (page: PageQuery) =>
  http.get('/ebapi/user_api/get_visit_list', page).then((reply) => ({
    rows: rowsOf(visitDay)(reply),
    count: number(asRecord(reply.data.data).count),
  }))

export const deleteVisits = (ids: string) =>
  http.change('/ebapi/user_api/delete_visit', { ids }, 'harmless').then(infoOf)
