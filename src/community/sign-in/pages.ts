import { definePages } from '@/community/app'

const pages = definePages({
  'user/sign-in/sign-in': () => import('./SignInPage.vue'),
  'user/sign-in/task-center': () => import('./tasks/TaskCentrePage.vue'),
})
export default pages

declare module '@/community/app' {
  interface PageTables {
    signIn: typeof pages
  }
}
