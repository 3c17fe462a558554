/*
 * Maps the sign-in and task routes to components imported on demand, and merges their type into
 * `FeaturePages`.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'user/sign-in/sign-in': () => import('./SignInPage.vue'),
  'user/sign-in/task-center': () => import('./tasks/TaskCentrePage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    signIn: typeof pages
  }
}
