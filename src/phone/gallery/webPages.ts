import { definePages } from '@/kit/pages'

export default definePages({
  'gallery/web': { title: 'WebView', page: () => import('./WebHostPage.vue') },
})
