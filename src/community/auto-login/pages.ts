import { definePages } from '@/community/app'

export default definePages({
  'pages/auto-login/auto-login': () => import('./AutoLoginPage.vue'),
  'pages/index/logging': () => import('./BlankPage.vue'),
})
