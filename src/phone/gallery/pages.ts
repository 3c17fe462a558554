/*
 * Declares the gallery's index page and adds its table to the typed routes.
 */
import { definePages } from '@/kit/pages'

const pages = definePages({
  'gallery/index': { title: 'gallery.title', page: () => import('./GalleryPage.vue') },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    gallery: typeof pages
  }
}
