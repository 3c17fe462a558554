import { definePages } from '@/kit/pages'

const pages = definePages({
  'pages/login/enterLogin': { title: '', bar: 'transparent', page: () => import('./LoginPage.vue') },
  'pages/home/userPage/userPage': { title: 'tab.me', bar: 'none', page: () => import('./UserPage.vue') },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    account: typeof pages
  }
}
