/*
 * Maps the paths of the promotion pages to functions that import their components, so a page's
 * code is loaded only when its function is called. The map is exported for registration, and its
 * type is merged into the shared `FeaturePages`.
 */
import { definePages } from '@/community/core/definePages'

/**
 * Three paths share this loader and so show the same component.
 */
const documentPage = () => import('./DocumentPage.vue')

const pages = definePages({
  'packageB/promotion-center/index': () => import('./CentrePage.vue'),
  'packageB/promotion-center/my-profit': () => import('./IncomePage.vue'),
  'packageB/promotion-center/income-statement': documentPage,
  'packageB/promotion-center/promotion-protocol': documentPage,
  'packageB/promotion-center/cash-out-statement': documentPage,
  'packageB/promotion-center/cash-out': () => import('./cashOut/CashOutPage.vue'),
  'packageB/promotion-center/cash-success': () => import('./cashOut/SuccessPage.vue'),
  'packageB/promotion-center/cash-record': () => import('./cashOut/RecordsPage.vue'),
  'packageB/promotion-center/my-team': () => import('./team/TeamPage.vue'),
  'packageB/promotion-center/order-detail': () => import('./orders/OrderListPage.vue'),
  'packageB/promotion-center/search-order-detail': () => import('./orders/OrderSearchPage.vue'),
  'packageB/promotion-center/invite-poster': () => import('./invitations/PromotionPosterPage.vue'),
  'packageB/promotion-center/reward-friend': () => import('./invitations/InvitePage.vue'),
  'packageB/promotion-center/reward-poster': () => import('./invitations/InvitePosterPage.vue'),
  'packageB/promotion-center/reward-record': () => import('./invitations/InvitedPage.vue'),
})
export default pages

/**
 * Interfaces of the same name merge, so this adds `promotion` to those of other features. The key
 * must stay unique: a second declaration of it with another type wouldn't compile.
 */
declare module '@/community/core/definePages' {
  interface FeaturePages {
    promotion: typeof pages
  }
}
