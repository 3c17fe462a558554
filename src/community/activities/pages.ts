/*
 * Maps the routes of the activities feature to their page components and adds the map's type to
 * the shared `FeaturePages`. The components are imported through functions, so a page's code is
 * requested when its function is called, not when this map loads.
 */
import { definePages } from '@/community/core/definePages'

/**
 * `verification_sure` is also the route that `certificateLink` writes into QR codes and `codeIn`
 * looks for, so the two must change together. It shares its component with `verification_info`.
 */
const pages = definePages({
  'packageC/activity/index': () => import('./centre/CentrePage.vue'),
  'packageC/activity/search': () => import('./centre/SearchPage.vue'),
  'packageC/activity/wonderfuls': () => import('./centre/BoardActivitiesPage.vue'),
  'packageC/activity/detail': () => import('./detail/ActivityPage.vue'),
  'packageC/activity/my_activity': () => import('./mine/MyActivitiesPage.vue'),

  'packageC/activity/apply': () => import('./sign-up/SignUpPage.vue'),
  'packageC/activity/apply_success': () => import('./sign-up/SignedUpPage.vue'),
  'packageC/activity/apply_info': () => import('./sign-up/AnswersPage.vue'),
  'packageC/activity/apply_certificate': () => import('./sign-up/CertificatePage.vue'),

  'packageC/activity/verification_activity': () => import('./verification/DutiesPage.vue'),
  'packageC/activity/verification': () => import('./verification/EnterCodePage.vue'),
  'packageC/activity/verification_sure': () => import('./verification/CheckPage.vue'),
  'packageC/activity/verification_info': () => import('./verification/CheckPage.vue'),
  'packageC/activity/verification_list': () => import('./verification/RecordsPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    activities: typeof pages
  }
}
