/*
 * Ties the paths of the column pages to their components, grouped by the folders that these lie
 * in. A component is imported when its function is called, so listing a page here doesn't load it.
 * The same table gives `FeaturePages` its `columns` entry, which makes the paths known to the
 * types as well.
 */
import { definePages } from '@/community/core/definePages'

/**
 * The keys have no leading slash, whereas calls such as
 * `open('/packageC/columnsOrder/createOrder')` write one. Four reading paths share
 * `ReaderPage.vue`, so a change to that component touches them all.
 */
const pages = definePages({
  'pages/mix-mall/index/knowledge': () => import('./school/KnowledgePage.vue'),
  'packageC/columnsList/columnsList': () => import('./school/SearchPage.vue'),
  'packageC/columns/columns-detail': () => import('./school/CategoryListPage.vue'),
  'packageC/RecommendList/RecommendList': () => import('./school/PromotedPage.vue'),

  'packageC/columnsDetails/columnsDetails': () => import('./goods/ColumnPage.vue'),
  'packageC/columnsCatalog/columnsCatalog': () => import('./goods/CataloguePage.vue'),
  'packageC/columnsContentDetail/columnsContentDetail': () => import('./goods/IssuePage.vue'),
  'packageC/columnsEvaluate/list': () => import('./goods/ReviewsPage.vue'),

  'packageC/columnsRead/readArticle': () => import('./reader/ReaderPage.vue'),
  'packageC/columnsRead/readAudio': () => import('./reader/ReaderPage.vue'),
  'packageC/columnsRead/readVideo': () => import('./reader/ReaderPage.vue'),
  'packageC/columnsRead/readSingle': () => import('./reader/ReaderPage.vue'),
  'packageC/columnsRead/columnsRead': () => import('./reader/ListeningPage.vue'),

  'packageC/columnsOrder/createOrder': () => import('./orders/SettlementPage.vue'),
  'packageC/columnsOrder/pay': () => import('./orders/PayPage.vue'),
  'packageC/columnsOrder/order': () => import('./orders/OrderListPage.vue'),
  'packageC/columnsOrder/detail': () => import('./orders/OrderPage.vue'),
  'packageC/columnsEvaluate/add': () => import('./orders/ReviewPage.vue'),

  'packageC/bookShelf/bookShelf': () => import('./shelf/BookShelfPage.vue'),
  'packageC/bookShelf/myBuy': () => import('./shelf/BoughtPage.vue'),
  'packageC/bookShelf/myCollect': () => import('./shelf/CollectedPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  // This merges with the interface in `definePages`. Taking the type from `pages` means that a new
  // path needs no second entry here.
  interface FeaturePages {
    columns: typeof pages
  }
}
