import { definePages } from '@/community/app'

export default definePages({
  'packageB/member/member-center': () => import('./MemberCentrePage.vue'),
  'packageB/member/member-agreement': () => import('./AgreementPage.vue'),
  'packageB/member/rights-details': () => import('./RightPage.vue'),
  'packageB/member/buy-record': () => import('./PurchasesPage.vue'),
  'packageB/member/vip-more': () => import('./MemberGoodsPage.vue'),
})
