import { definePages } from '@/community/app'

export default definePages({
  'packageB/publish/outer-link': () => import('./OuterLinkPage.vue'),
  'user/sign-in/webview': () => import('./OuterLinkPage.vue'),
  'packageA/view-file/view-file': () => import('./FilePreviewPage.vue'),
})
