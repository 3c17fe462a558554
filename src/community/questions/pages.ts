import { definePages } from '@/community/app'

const pages = definePages({
  'packageB/publish/select-reward': () => import('./BountyPage.vue'),
  'packageB/publish/post-circusee': () => import('./LookFeePage.vue'),
})
export default pages

declare module '@/community/app' {
  interface PageTables {
    questions: typeof pages
  }
}
