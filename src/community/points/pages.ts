/*
 * Maps the routes of the points shop, its orders, addresses and log to components. Each value is a
 * function, so a component's module loads when that function is called. The keys must stay equal
 * to the paths written as plain strings in `links.ts` and `useOrderActions.ts`, or those links
 * lead nowhere.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageC/points/index': () => import('./shop/ShopPage.vue'),
  'packageC/points/column-list': () => import('./shop/ColumnPage.vue'),
  'packageC/points/my-points': () => import('./log/PointsLogPage.vue'),
  'packageC/points-goods/detail': () => import('./shop/GoodsPage.vue'),
  'packageC/points-order/confirm': () => import('./checkout/ConfirmPage.vue'),
  'packageC/points-pay/pay': () => import('./checkout/PayPage.vue'),
  'packageC/points-order/address': () => import('./addresses/AddressListPage.vue'),
  'packageC/points-order/address-manage': () => import('./addresses/AddressFormPage.vue'),
  'packageC/points-record/index': () => import('./orders/RecordsPage.vue'),
  'packageC/points-order/detail': () => import('./orders/OrderPage.vue'),
  'packageC/points-order/logistics': () => import('./orders/TracePage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    points: typeof pages
  }
}
