import { definePages } from '@/community/app'

export default definePages({
  'gallery/index': () => import('./GalleryPage.vue'),
  'gallery/posts': () => import('./PostsPage.vue'),
  'gallery/shell': () => import('./ShellPage.vue'),
})
