import { definePages } from '@/community/app'

export default definePages({
  'packageA/topic/topic-detail': () => import('./TopicPage.vue'),
  'packageA/topic/topic-class': () => import('./TopicClassesPage.vue'),
  'packageA/topic/my-topic': () => import('./MyTopicsPage.vue'),
})
