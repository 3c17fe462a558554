/*
 * Declares the gallery's web page and adds its table to the typed routes.
 */
import { definePages } from '@/kit/pages'

const pages = definePages({
  'gallery/web': { title: 'gallery.web', page: () => import('./WebHostPage.vue') },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    galleryWeb: typeof pages
  }
}
