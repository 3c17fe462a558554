import { definePages } from '@/community/app'

const pages = definePages({
  'choose-location': () => import('./ChoosePlacePage.vue'),
  'open-location': () => import('./PlacePage.vue'),
})
export default pages

declare module '@/community/app' {
  interface PageTables {
    places: typeof pages
  }
}
