/*
 * Maps the mall's page paths to their components and adds the type of that table to the shared
 * `FeaturePages`. The components are imported on demand, so opening one page doesn't load the code
 * of the others.
 */
import { definePages } from '@/community/core/definePages'

/**
 * The keys are the paths that links use, without the leading slash: `openCart` opens
 * "/packageB/cart/cart", which is "packageB/cart/cart" here. Renaming a key therefore means
 * changing its links, too. Each value has to stay a function, as a bare `import()` would start
 * loading at once. The category page, the order page and both coupon pages stand under two paths
 * each, so a change to one of them has to suit both.
 */
const pages = definePages({
  'pages/mix-mall/index/index': () => import('./storefront/MallPage.vue'),
  'packageB/notice/notice': () => import('./storefront/NoticePage.vue'),

  'packageB/category/category': () => import('./goods/CategoryPage.vue'),
  'packageC/columns/columns': () => import('./goods/CategoryPage.vue'),
  'packageB/bastList/bastList': () => import('./goods/RecommendedPage.vue'),
  'packageB/search/search': () => import('./goods/SearchPage.vue'),
  'packageB/product/list': () => import('./goods/GoodsListPage.vue'),
  'packageB/product/booklist': () => import('./goods/KnowledgeListPage.vue'),
  'packageB/add-goods/goods': () => import('./goods/GoodsPickerPage.vue'),

  'packageB/product/product': () => import('./product/ProductPage.vue'),
  'packageB/evaluate/list': () => import('./product/ReviewsPage.vue'),
  'packageB/seckill/list': () => import('./offers/FlashListPage.vue'),
  'packageB/seckill/product': () => import('./offers/FlashSalePage.vue'),
  'packageB/group/list': () => import('./offers/GroupListPage.vue'),
  'packageB/group/detail': () => import('./offers/GroupBuyPage.vue'),
  'packageB/group/orderDetail': () => import('./offers/TeamPage.vue'),
  'packageB/favorite/favorite': () => import('./marks/FavouritesPage.vue'),
  'packageB/history/history': () => import('./marks/HistoryPage.vue'),

  'packageB/cart/cart': () => import('./cart/CartPage.vue'),
  'packageB/order/createOrder': () => import('./checkout/CheckoutPage.vue'),
  'packageB/order/order': () => import('./orders/OrderListPage.vue'),
  'packageB/order/detail': () => import('./orders/OrderPage.vue'),
  'packageB/order/orderReturn': () => import('./orders/RefundRequestPage.vue'),
  'packageB/order/returnList': () => import('./orders/RefundListPage.vue'),
  'packageB/order/returnDetail': () => import('./orders/OrderPage.vue'),
  'packageB/logistics/logistics': () => import('./orders/TracePage.vue'),
  'packageB/evaluate/add': () => import('./orders/ReviewPage.vue'),

  'packageB/address/address': () => import('./addresses/AddressListPage.vue'),
  'packageB/address/addressManage': () => import('./addresses/AddressFormPage.vue'),
  'packageB/coupon-page/coupon': () => import('./coupons/CouponCentrePage.vue'),
  'packageB/coupon-page/mycoupon': () => import('./coupons/MyCouponsPage.vue'),
  'packageC/coupon-page/coupon': () => import('./coupons/CouponCentrePage.vue'),
  'packageC/coupon-page/mycoupon': () => import('./coupons/MyCouponsPage.vue'),
  'packageB/rcard/exchange': () => import('./cards/ExchangePage.vue'),
  'packageB/rcard/record': () => import('./cards/ExchangeRecordsPage.vue'),
})
export default pages

/**
 * Merges with the interface declared there and has no effect at run time.
 */
declare module '@/community/core/definePages' {
  interface FeaturePages {
    /**
     * `typeof pages` keeps the type in step with the table. The key has to differ from those of
     * other features, such as `membership`.
     */
    mall: typeof pages
  }
}
