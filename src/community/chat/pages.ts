import { definePages } from '@/community/app'

export default definePages({
  'packageA/im/index': () => import('./ConversationsPage.vue'),
  'packageA/im/chat': () => import('./ChatPage.vue'),
})
