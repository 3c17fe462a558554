import { definePages } from '@/kit/pages'
import UserCarPage from './UserCarPage.vue'

export default definePages({
  'pages/home/userCar/userCar': {
    title: 'tab.ride',
    bar: 'none',
    pullDown: true,
    // The app starts here, so its code comes with the app's.
    page: () => Promise.resolve({ default: UserCarPage }),
  },
})
