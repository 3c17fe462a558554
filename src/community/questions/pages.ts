import { definePages } from '@/community/app'

export default definePages({
  'packageB/publish/select-reward': () => import('./BountyPage.vue'),
  'packageB/publish/post-circusee': () => import('./LookFeePage.vue'),
})
