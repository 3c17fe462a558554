import { definePages } from '@/community/app'

const pages = definePages({
  'packageA/post-page/post-page': () => import('./PostPage.vue'),
  'packageA/post-page/no-power': () => import('./small/NoPowerPage.vue'),
  'packageA/post-page/integral-reason': () => import('./small/PointRulesPage.vue'),
  'packageA/post-page/post-delate': () => import('./small/DeletePostPage.vue'),
  'packageA/post-page/post-preview': () => import('./small/PostPreviewPage.vue'),
})
export default pages

declare module '@/community/app' {
  interface PageTables {
    post: typeof pages
  }
}
