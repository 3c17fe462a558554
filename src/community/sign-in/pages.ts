import { definePages } from '@/community/app'

export default definePages({
  'user/sign-in/sign-in': () => import('./SignInPage.vue'),
  'user/sign-in/task-center': () => import('./tasks/TaskCentrePage.vue'),
})
