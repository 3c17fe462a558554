import { definePages } from '@/community/app'
import HomePage from './HomePage.vue'

export default definePages({
  // Its code comes with the app's, so that it never queues behind the launch's requests.
  'pages/index/index': () => Promise.resolve({ default: HomePage }),
})
