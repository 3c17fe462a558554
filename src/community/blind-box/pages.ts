/*
 * Maps the routes of this feature to the components that show them. Each component sits behind a
 * dynamic import, so its code is fetched when the route is first needed. Two routes may share a
 * component: ClaimGoodsPage and PrizeOrderPage each serve boxes and hunts, and useGame tells the
 * two apart by route.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageD/blind-box/index': () => import('./boxes/BoxHomePage.vue'),
  'packageD/blind-box/list': () => import('./boxes/BoxListPage.vue'),
  'packageD/blind-box/detail': () => import('./boxes/BoxPage.vue'),

  'packageD/blind-box/lucky-gem': () => import('./hunts/HuntHomePage.vue'),
  'packageD/blind-box/gem-list': () => import('./hunts/HuntListPage.vue'),
  'packageD/blind-box/gem-detail': () => import('./hunts/HuntPage.vue'),
  'packageD/blind-box/rules': () => import('./hunts/RulesPage.vue'),

  'packageD/blind-box/my-mystery': () => import('./prizes/MyBoxesPage.vue'),
  'packageD/blind-box/my-lucky': () => import('./prizes/MyHuntsPage.vue'),
  'packageD/blind-box/create-order': () => import('./prizes/ClaimGoodsPage.vue'),
  'packageD/blind-box/create-luck-order': () => import('./prizes/ClaimGoodsPage.vue'),
  'packageD/blind-box/course-list': () => import('./prizes/ClaimCoursePage.vue'),
  'packageD/blind-box/order-detail': () => import('./prizes/PrizeOrderPage.vue'),
  'packageD/blind-box/order-luck-detail': () => import('./prizes/PrizeOrderPage.vue'),

  'packageD/blind-box/luck': () => import('./fortune/FortunePage.vue'),
})
export default pages

/**
 * Merges these routes into the shared interface, so that their names and types are known outside
 * this feature.
 */
declare module '@/community/core/definePages' {
  interface FeaturePages {
    blindBox: typeof pages
  }
}
