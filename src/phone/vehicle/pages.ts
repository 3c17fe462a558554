import { definePages } from '@/kit/pages'
import UserCarPage from './UserCarPage.vue'

const pages = definePages({
  'pages/home/userCar/userCar': {
    title: 'tab.ride',
    bar: 'none',
    pullDown: true,
    // The app starts here, so its code comes with the app's.
    page: async () => ({ default: UserCarPage }),
  },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    vehicle: typeof pages
  }
}
