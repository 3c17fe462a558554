import { definePages } from '@/community/app'

export default definePages({
  'pages/index/index': () => import('./HomePage.vue'),
})
