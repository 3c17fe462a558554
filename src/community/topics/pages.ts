import { definePages } from '@/community/app'

const pages = definePages({
  'packageA/topic/topic-detail': () => import('./TopicPage.vue'),
  'packageA/topic/topic-class': () => import('./TopicClassesPage.vue'),
  'packageA/topic/my-topic': () => import('./MyTopicsPage.vue'),
})
export default pages

declare module '@/community/app' {
  interface PageTables {
    topics: typeof pages
  }
}
