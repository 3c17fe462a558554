/*
 * Registers the trip screens by route path, each with a title key, its options and a loader that
 * imports the component only when called. The two augmentations below merge this table and the
 * pages' messages into shared interfaces, so that the compiler can check them. A list hands a trip
 * to the detail page with `transmitData` and hears `updated` back; the share preview gets its
 * pictures with `setData`.
 */
import { definePages } from '@/kit/pages'
import type { CarVinPayload } from '@/phone/store/handOver'
import type { TripHandOver, TripShareShots } from './model'

const pages = definePages({
  'pages/home/userCar/historyCourse': {
    title: 'trips.history',
    pullDown: true,
    page: () => import('./history/HistoryPage.vue'),
  },
  'pages/home/userCar/pastTrip': {
    title: 'app.appTip33',
    pullDown: true,
    page: () => import('./lists/PastTripPage.vue'),
  },
  'pages/home/servePage/courseList': {
    title: 'app.appTip54',
    pullDown: true,
    page: () => import('./lists/CourseListPage.vue'),
  },
  'pages/home/userCar/ejectionList': {
    title: 'app.ejectionLog',
    pullDown: true,
    page: () => import('./lists/EjectionListPage.vue'),
  },
  'pages/baseInfo/itineraryDetails/itineraryDetails': {
    title: 'app.appTip82',
    scroll: false,
    page: () => import('./detail/TripDetailPage.vue'),
  },
  'pages/baseInfo/share/preview': {
    title: 'app.courseShare',
    scroll: false,
    page: () => import('./share/SharePreviewPage.vue'),
  },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    trips: typeof pages
  }
}

/**
 * `receives` is what the opener sends to the page, `sends` what the page reports back. Each tuple
 * lists a message's arguments, so `[]` means none. Unlike the keys of `pages`, these paths start
 * with a slash.
 */
declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/pages/home/servePage/courseList': {
      receives: { getCarVin: [CarVinPayload & { date?: string }] }
      sends: { updated: [] }
    }
    '/pages/home/userCar/ejectionList': { receives: { setData: [{ terminalId?: string; date?: string }] } }
    '/pages/baseInfo/itineraryDetails/itineraryDetails': {
      receives: { transmitData: [TripHandOver] }
      /** A deletion has settled, whether it worked or not. */
      sends: { updated: [] }
    }
    '/pages/baseInfo/share/preview': { receives: { setData: [TripShareShots] } }
  }
}
