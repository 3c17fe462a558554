import { definePages } from '@/community/app'
import AutoLoginPage from './AutoLoginPage.vue'

export default definePages({
  // Inside the phone app every visit starts here, so its code comes with the app's.
  'pages/auto-login/auto-login': () => Promise.resolve({ default: AutoLoginPage }),
  'pages/index/logging': () => import('./BlankPage.vue'),
})
