/*
 * Maps the two card routes to pages that load on demand, and adds their types to the shared
 * `FeaturePages`.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageD/bless/collect': () => import('./WriteCardPage.vue'),
  'packageD/bless/receive': () => import('./ReadCardsPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    blessings: typeof pages
  }
}
