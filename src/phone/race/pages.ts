/*
 * Defines the race centre's list and detail pages, each imported when its `page` is called, and
 * adds their types to the router's `PageTables`.
 */
import { definePages } from '@/kit/pages'

const pages = definePages({
  'pages/raceCenter/index': {
    title: 'race.centre',
    bar: 'none',
    barText: 'white',
    page: () => import('./RaceListPage.vue'),
  },
  'pages/raceCenter/detail': {
    title: 'race.detail',
    bar: 'none',
    barText: 'white',
    page: () => import('./RaceDetailPage.vue'),
  },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    race: typeof pages
  }
}
