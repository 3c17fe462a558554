/*
 * Maps three routes to page components that are imported on demand, and adds the map's type to the
 * shared `FeaturePages` interface.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageA/topic/topic-detail': () => import('./TopicPage.vue'),
  'packageA/topic/topic-class': () => import('./TopicClassesPage.vue'),
  'packageA/topic/my-topic': () => import('./MyTopicsPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    topics: typeof pages
  }
}
