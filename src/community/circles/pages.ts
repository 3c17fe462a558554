/*
 * Maps the routes of the circle pages to components that load on demand, and merges the map's type
 * into `FeaturePages`.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageA/circle/create-circle': () => import('./CircleFormPage.vue'),
  'packageA/circle/my-circle': () => import('./MyCirclesPage.vue'),
  'packageA/circle/invite': () => import('./InvitePage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    circles: typeof pages
  }
}
