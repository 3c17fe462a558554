import { definePages } from '@/community/app'

const pages = definePages({
  'packageA/search/search': () => import('./SearchPage.vue'),
  'packageA/search/search-result': () => import('./ResultPage.vue'),
})
export default pages

declare module '@/community/app' {
  interface PageTables {
    search: typeof pages
  }
}
