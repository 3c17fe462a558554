import { definePages } from '@/community/app'

export default definePages({
  'packageC/immersive-browse/immersive-browse': () => import('./ImmersivePage.vue'),
})
