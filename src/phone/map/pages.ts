/*
 * Registers the two map pages, each loading its component on demand, and adds their routes to the
 * shared `PageTables` type.
 */
import { definePages } from '@/kit/pages'

const pages = definePages({
  'pages/home/userCar/vehicleLocalization': {
    title: 'app.appTip32',
    scroll: false,
    page: () => import('./VehiclePositionPage.vue'),
  },
  'pages/home/userCar/mapSearch': {
    title: 'map.search',
    page: () => import('./PlaceSearchPage.vue'),
  },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    map: typeof pages
  }
}
