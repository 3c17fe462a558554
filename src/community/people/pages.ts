import { definePages } from '@/community/app'

const pages = definePages({
  'packageB/publish/people-search': () => import('./GroupSearchPage.vue'),
  'packageB/publish/people-scope': () => import('./GroupMembersPage.vue'),
})
export default pages

declare module '@/community/app' {
  interface PageTables {
    people: typeof pages
  }
}
