/*
 * Maps the routes of the post's pages to components behind dynamic imports, and merges the type of
 * that map into `FeaturePages`, so `definePages` knows these routes.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageA/post-page/post-page': () => import('./PostPage.vue'),
  'packageA/post-page/no-power': () => import('./NoPowerPage.vue'),
  'packageA/post-page/integral-reason': () => import('./PointRulesPage.vue'),
  'packageA/post-page/post-delate': () => import('./DeletePostPage.vue'),
  'packageA/post-page/post-preview': () => import('./preview/PostPreviewPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    post: typeof pages
  }
}
