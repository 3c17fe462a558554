import { definePages } from '@/kit/pages'

const pages = definePages({
  'pages/home/userCar/carSetting': {
    title: 'carSetting.title',
    pullDown: true,
    page: () => import('./CarSettingPage.vue'),
  },
  'pages/home/userCar/commandSetting': {
    title: 'app.changeSetting',
    page: () => import('./CommandSettingPage.vue'),
  },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    carSetting: typeof pages
  }
}
