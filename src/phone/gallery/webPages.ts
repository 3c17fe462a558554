import { definePages } from '@/kit/pages'

const pages = definePages({
  'gallery/web': { title: 'WebView', page: () => import('./WebHostPage.vue') },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    galleryWeb: typeof pages
  }
}
