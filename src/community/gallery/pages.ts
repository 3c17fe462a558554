/*
 * Maps the gallery's routes to functions that import their page on demand, and adds the routes'
 * types to `FeaturePages`.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'gallery/index': () => import('./GalleryPage.vue'),
  'gallery/posts': () => import('./PostsPage.vue'),
  'gallery/shell': () => import('./ShellPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    gallery: typeof pages
  }
}
