import { definePages } from '@/kit/pages'

const pages = definePages({
  'pages/home/userCar/logsPopup': { overlay: true, page: () => import('./KeyLogPage.vue') },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    key: typeof pages
  }
}
