import { definePages } from '@/kit/pages'

export default definePages({
  'pages/login/enterLogin': { title: '', bar: 'transparent', page: () => import('./LoginPage.vue') },
  'pages/home/userPage/userPage': { title: 'tab.me', bar: 'none', page: () => import('./UserPage.vue') },
})
