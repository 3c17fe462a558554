/*
 * Ties the paths of the bounty and fee pages to components that are loaded on demand.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageB/publish/select-reward': () => import('./BountyPage.vue'),
  'packageB/publish/post-circusee': () => import('./LookFeePage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    questions: typeof pages
  }
}
