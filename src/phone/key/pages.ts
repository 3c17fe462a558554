import { definePages } from '@/kit/pages'

export default definePages({
  'pages/home/userCar/logsPopup': { overlay: true, page: () => import('./KeyLogPage.vue') },
})
