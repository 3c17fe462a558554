/*
 * Maps three page paths to two components that load on demand; both link paths share
 * `OuterLinkPage.vue`.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageB/publish/outer-link': () => import('./OuterLinkPage.vue'),
  'user/sign-in/webview': () => import('./OuterLinkPage.vue'),
  'packageA/view-file/view-file': () => import('./FilePreviewPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    outside: typeof pages
  }
}
