/*
 * Ties the immersive video route to a component that is imported on demand.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageC/immersive-browse/immersive-browse': () => import('./ImmersivePage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    immersive: typeof pages
  }
}
