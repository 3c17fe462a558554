import { definePages } from '@/community/app'

const pages = definePages({
  'gallery/index': () => import('./GalleryPage.vue'),
  'gallery/posts': () => import('./PostsPage.vue'),
  'gallery/shell': () => import('./ShellPage.vue'),
})
export default pages

declare module '@/community/app' {
  interface PageTables {
    gallery: typeof pages
  }
}
