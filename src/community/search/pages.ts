/*
 * Registers the two search routes with page components imported on demand, and adds their type to
 * `FeaturePages`.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageA/search/search': () => import('./SearchPage.vue'),
  'packageA/search/search-result': () => import('./ResultPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    search: typeof pages
  }
}
