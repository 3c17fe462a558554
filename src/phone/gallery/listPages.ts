/*
 * Declares five gallery pages, each importing its component on demand, and adds them to the typed
 * routes. The key `galleryList` must stay unique, because `PageTables` is merged from several
 * declarations and can't hold one key with two types.
 */
import { definePages } from '@/kit/pages'

const pages = definePages({
  'gallery/list': { title: 'gallery.list', pullDown: true, page: () => import('./ListPage.vue') },
  'gallery/tabs': { title: 'gallery.tabs', scroll: false, page: () => import('./ListTabsPage.vue') },
  'gallery/crop': { title: 'gallery.crop', page: () => import('./CropPage.vue') },
  'gallery/file': { title: 'gallery.file', scroll: false, page: () => import('./FilePage.vue') },
  'gallery/sheet': { title: 'gallery.sheet', scroll: false, page: () => import('./SheetPage.vue') },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    galleryList: typeof pages
  }
}
