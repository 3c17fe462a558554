import { definePages } from '@/kit/pages'

export default definePages({
  'gallery/index': { title: 'gallery.title', page: () => import('./GalleryPage.vue') },
})
