import { definePages } from '@/community/app'

export default definePages({
  'packageD/bless/collect': () => import('./WriteCardPage.vue'),
  'packageD/bless/receive': () => import('./ReadCardsPage.vue'),
})
