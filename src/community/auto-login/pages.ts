import { definePages } from '@/community/core/definePages'
import AutoLoginPage from './AutoLoginPage.vue'

const pages = definePages({
  // Inside the phone app every visit starts here, so its code comes with the app's.
  'pages/auto-login/auto-login': () => Promise.resolve({ default: AutoLoginPage }),
  'pages/index/logging': () => import('./BlankPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    autoLogin: typeof pages
  }
}
