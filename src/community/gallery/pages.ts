import { definePages } from '@/community/app'

export default definePages({
  'gallery/index': () => import('./GalleryPage.vue'),
  'gallery/shell': () => import('./ShellPage.vue'),
})
