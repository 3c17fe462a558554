import { definePages } from '@/community/app'

const pages = definePages({
  'packageD/bless/collect': () => import('./WriteCardPage.vue'),
  'packageD/bless/receive': () => import('./ReadCardsPage.vue'),
})
export default pages

declare module '@/community/app' {
  interface PageTables {
    blessings: typeof pages
  }
}
