/*
 * Maps two page paths to components that load on demand, and adds the table's type to
 * `FeaturePages`.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageB/publish/people-search': () => import('./GroupSearchPage.vue'),
  'packageB/publish/people-scope': () => import('./GroupMembersPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    people: typeof pages
  }
}
