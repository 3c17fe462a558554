import { definePages } from '@/community/app'

export default definePages({
  'packageB/publish/people-search': () => import('./GroupSearchPage.vue'),
  'packageB/publish/people-scope': () => import('./GroupMembersPage.vue'),
})
