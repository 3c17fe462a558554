import { definePages } from '@/community/app'

const pages = definePages({
  'packageA/im/index': () => import('./ConversationsPage.vue'),
  'packageA/im/chat': () => import('./ChatPage.vue'),
})
export default pages

declare module '@/community/app' {
  interface PageTables {
    chat: typeof pages
  }
}
