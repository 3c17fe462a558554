import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'pages/forum-page/classify-first': () => import('./directory/DirectoryPage.vue'),
  'pages/forum-page/classify-third': () => import('./directory/ClassesPage.vue'),
  'packageA/forum-detail/index': () => import('./home/BoardHomePage.vue'),
  'packageA/forum-detail/normal': () => import('./posts/BoardPostsPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    boards: typeof pages
  }
}
