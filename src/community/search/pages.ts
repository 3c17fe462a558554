import { definePages } from '@/community/app'

export default definePages({
  'packageA/search/search': () => import('./SearchPage.vue'),
  'packageA/search/search-result': () => import('./ResultPage.vue'),
})
