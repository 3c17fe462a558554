/*
 * Serves the shop's catalogue: searching, categories, product pages and reviews, along with the
 * rider's favourites and visited products. Reading a product page is also a write, as it raises
 * the view count and records the visit that the history later groups by day. Favourites and visits
 * live in per-rider arrays with the newest entry first, and the handlers edit those arrays in
 * place. Lists are filtered and sorted in full before a page is cut from them.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { coupons } from '../world/community/coupons'
import { columns } from '../world/community/goods'
import {
  categories,
  type Category,
  isIn,
  pictureOf,
  type Product,
  productOf,
  products,
} from '../world/community/mall/catalog'
import { favourites, removeFrom, visits } from '../world/community/mall/marks'
import { settle } from '../world/community/mall/orders'
import { productCard, productDetail } from '../world/community/mall/productRecords'
import { reviewRecord, reviewsOf } from '../world/community/mall/reviews'
import { extendMembership } from '../world/community/memberships'
import { columnRecord } from '../world/community/records'
import { dateText, DAY } from '../world/time'

const FAVOURITES_A_PAGE = 8
const MAX_VISITS = 50
const VISITS_KEPT_MS = 60 * DAY

const cards = (found: Product[], { origin }: Call) => found.map((product) => productCard(product, origin))
const asked = ({ world, data }: Call) => productOf(products(world), data.id)
/**
 * Turns "1001,1003" into [1001, 1003], so the values can be compared with numeric ids.
 */
const ids = (value: unknown) => asText(value).split(',').map(Number)

function search(call: Call) {
  const { keyword, sid, cid, salesOrder, priceOrder, news, recommend_sell } = call.data
  // Words may stand in any order, but each must occur in the product's name or category name. An
  // empty keyword gives one empty word, which every text contains, so nothing is filtered out.
  const words = asText(keyword).toLowerCase().split(/\s+/)
  // Only subcategories are looked through, as products carry the id of a subcategory here.
  const categoryName = ({ category }: Product) =>
    categories.flatMap(({ child = [] }) => child).find(({ id }) => id === category)?.name
  // `filter` yields a new array, so the sorting and reversing below leave the world's own product
  // list alone. A non-zero `recommend_sell` keeps only goods priced at 300 or more.
  const found = products(call.world)
    .filter((product) => isIn(product, asNumber(sid)) && isIn(product, asNumber(cid)))
    .filter((product) =>
      words.every((word) => `${product.store_name} ${categoryName(product)}`.toLowerCase().includes(word)),
    )
    .filter(({ price }) => !asNumber(recommend_sell) || Number(price) >= 300)
  if (salesOrder) found.sort((a, b) => b.sales - a.sales)
  // Sorting is stable, so when both orders are asked for, price decides and sales only settle
  // equal prices. Any value other than "asc" sorts from dear to cheap.
  if (priceOrder) found.sort((a, b) => (Number(a.price) - Number(b.price)) * (priceOrder === 'asc' ? 1 : -1))
  // Runs after the sorts and therefore turns their result round as well.
  if (asNumber(news)) found.reverse()
  return cards(rowsOfPage(found, call.data), call)
}

/**
 * Calls itself for the subcategories; a category without `child` ends the recursion. The product
 * count is taken afresh at each level through `isIn`, not added up from the children. A category
 * without a cover gets an empty picture.
 */
function categoryRecord({ id, name, cover, child = [] }: Category, call: Call): object {
  const all = products(call.world)
  return {
    id,
    cate_name: name,
    pic: cover ? pictureOf(productOf(all, cover), call.origin) : '',
    product_count: all.filter((product) => isIn(product, id)).length,
    child: child.map((entry) => categoryRecord(entry, call)),
  }
}

function details(call: Call) {
  const { world, rider, now } = call
  const product = asked(call)
  settle(world)
  product.browse++
  // A guest's view raises the count above but leaves no history, as there is no rider to keep it
  // for.
  if (rider) {
    const seen = visits(world, rider.userId)
    // The earlier visit goes first, so a product appears once, at its latest time.
    removeFrom(seen, ({ productId }) => productId === product.id)
    seen.unshift({ productId: product.id, time: now })
    // Drops whatever lies beyond the first 50 entries, which are the oldest since new ones are put
    // in front.
    seen.splice(MAX_VISITS)
  }
  return { ...productDetail(product, call), couponList: coupons(world).offerRecords('mall', rider?.userId) }
}

/**
 * Products and columns share one list and may have the same number, so `is_zg` decides where `pid`
 * is looked up. A column that is not found yields an empty array, which `flatMap` drops from the
 * list.
 */
function favouriteRows({ world, rider, origin }: RiderCall) {
  return favourites(world, rider.userId).flatMap(({ pid, is_zg }) => {
    const column = columns.find(({ id }) => id === pid)
    const card = is_zg
      ? column && columnRecord(column, origin)
      : productCard(productOf(products(world), pid), origin)
    return card ? { pid, is_zg, image: card.image, store_name: card.store_name, price: card.price } : []
  })
}

function history({ world, rider, origin, now, data }: RiderCall) {
  // Older visits are left out of the answer but not deleted from the stored list.
  const kept = visits(world, rider.userId).filter(({ time }) => now - time < VISITS_KEPT_MS)
  // The set keeps the order of first appearance, so days run from newest to oldest like the
  // visits. A day's id is its date without the dashes.
  const days = [...new Set(kept.map(({ time }) => dateText(time)))].map((day) => ({
    id: day.replaceAll('-', ''),
    time: day,
    goodsList: kept
      .filter(({ time }) => dateText(time) === day)
      .map(({ productId }) => {
        const product = products(world).find(({ id }) => id === productId)
        return product
          ? { id: productId, product_id: productId, store_data: productCard(product, origin) }
          : {}
      }),
  }))
  // Pages are cut by day, not by visit, while `count` is the number of visits: three visits on two
  // days give two rows and a count of 3.
  return { list: rowsOfPage(days, data), count: kept.length }
}

export default answers({
  'POST /ebapi/public_api/get_store_set': open(() => [
    { id: 0, title: '精选', type: 2 },
    ...categories.map(({ id, name }) => ({ id, title: name, type: id === 3 ? 1 : 2 })),
  ]),
  'GET /ebapi/store_api/get_product_list': open(search),
  'POST /ebapi/store_api/get_product_list': open(search),
  // All goods earn a commission.
  'POST /shareapi/goods/product_list': search,
  'POST /ebapi/store_api/get_product_category': open((call) =>
    categories.map((entry) => categoryRecord(entry, call)),
  ),
  /** Group 1 are the best sellers, any other the newest goods. */
  'GET /ebapi/public_api/get_index_groom_list': open((call) => {
    const isBySales = asNumber(call.data.type) === 1
    // `toSorted` copies, so the catalogue keeps its order. The higher id counts as the newer
    // product.
    const sorted = products(call.world).toSorted((a, b) => (isBySales ? b.sales - a.sales : b.id - a.id))
    return { list: cards(sorted.slice(0, 12), call) }
  }),
  'GET /ebapi/store_api/get_hot_search': open(() =>
    ['头盔', '手套', '机油', '手机支架', '雨衣', '露营', '轮胎'].map((title) => ({ title })),
  ),
  'GET /ebapi/store_api/details': open(details),
  'GET /ebapi/store_api/product_reply_list': open((call) =>
    rowsOfPage(reviewsOf(call.world, asked(call), asNumber(call.data.type)), call.data).map((review) =>
      reviewRecord(review, call),
    ),
  ),
  'GET /ebapi/store_api/product_reply_count': open((call) => {
    // Uses the same `reviewsOf` as the review list, so each number matches the list under the tab
    // with that type.
    const count = (kind: number) => reviewsOf(call.world, asked(call), kind).length
    return { sum_count: count(0), good_count: count(1), in_count: count(2), poor_count: count(3) }
  }),

  // The request names no size.
  'POST /ebapi/user_api/get_favorite': (call) =>
    rowsOfPage(favouriteRows(call), { ...call.data, limit: FAVOURITES_A_PAGE }),
  'POST /ebapi/store_api/collect_product'({ world, rider, data }) {
    const { id } = productOf(products(world), data.productId)
    const marked = favourites(world, rider.userId)
    // Marking a product twice keeps the one entry and still reports success. A column with the
    // same number does not count as a duplicate.
    if (!marked.some(({ pid, is_zg }) => !is_zg && pid === id)) marked.unshift({ pid: id, is_zg: 0 })
    return { info: '收藏成功' }
  },
  'POST /ebapi/store_api/collectDelete'({ world, rider, data }) {
    const removed = ids(data.productId)
    // Columns stay even when their number is among those sent.
    removeFrom(favourites(world, rider.userId), ({ pid, is_zg }) => !is_zg && removed.includes(pid))
    return { info: '已取消收藏' }
  },
  'GET /ebapi/user_api/get_visit_list': history,
  'POST /ebapi/user_api/delete_visit'({ world, rider, data }) {
    removeFrom(visits(world, rider.userId), ({ productId }) => ids(data.ids).includes(productId))
    return { info: '删除成功' }
  },
})

export const examples: Examples = {
  'packageB/product/product': [
    { query: { id: 1001 } },
    { name: 'specifications', query: { id: 1001 }, taps: ['product.buyNow', '赛道红', 'XL'] },
    { name: 'coupons', query: { id: 1017 }, taps: ['product.getCoupons'] },
    { name: 'members only', query: { id: 1032 }, guest: true },
    {
      name: 'as a member',
      query: { id: 1003 },
      // Membership is granted before the page opens, so this example shows the product as a member
      // sees it.
      prepare: ({ world, rider }) => extendMembership(world, rider.userId, { name: '体验会员', days: 7 }),
      taps: ['product.support'],
    },
  ],
  'packageB/product/list': [{}, { name: 'picking', query: { source: 'share', keyword: '盔' } }],
  'packageB/product/booklist': { query: { source: 'share' } },
  'packageB/add-goods/goods': [{ query: { type: 1 } }, { name: 'columns', query: { type: 2 } }],
  'packageB/category/category': [{}, { name: 'columns', query: { type: 'knowledge' } }],
  'packageB/evaluate/list': { query: { id: 1001 } },
  'packageB/history/history': { taps: ['marks.edit'] },
  'packageB/search/search': {
    // The storage key contains the rider's id, so it can only be built once the rider is known.
    storage: ({ rider }) => ({ [`mallSearches:${rider.userId}`]: ['半盔', '链条'] }),
  },
}
