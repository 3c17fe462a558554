/*
 * Maps the membership paths to components that are imported on demand, and adds their type to
 * `FeaturePages` beside the mall's. `openRight` leads to the details page listed here.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageB/member/member-center': () => import('./MemberCentrePage.vue'),
  'packageB/member/member-agreement': () => import('./AgreementPage.vue'),
  'packageB/member/rights-details': () => import('./RightPage.vue'),
  'packageB/member/buy-record': () => import('./PurchasesPage.vue'),
  'packageB/member/vip-more': () => import('./MemberGoodsPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    membership: typeof pages
  }
}
