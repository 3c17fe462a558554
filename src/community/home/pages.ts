import { definePages } from '@/community/core/definePages'
import HomePage from './HomePage.vue'

const pages = definePages({
  // Its code comes with the app's, so that it never queues behind the launch's requests.
  'pages/index/index': () => Promise.resolve({ default: HomePage }),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    home: typeof pages
  }
}
