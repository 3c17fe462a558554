import { definePages } from '@/community/app'

export default definePages({
  'packageA/circle/create-circle': () => import('./CircleFormPage.vue'),
  'packageA/circle/my-circle': () => import('./MyCirclesPage.vue'),
  'packageA/circle/invite': () => import('./InvitePage.vue'),
})
