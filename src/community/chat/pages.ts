/*
 * Maps the two chat routes to pages imported on demand, and adds them to `FeaturePages`.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageA/im/index': () => import('./ConversationsPage.vue'),
  'packageA/im/chat': () => import('./ChatPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    chat: typeof pages
  }
}
