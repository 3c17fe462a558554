/*
 * Maps the paths of the moderation pages to their components and exports the table made by
 * `definePages`. Each component is imported only when its loader is called, so listing a page here
 * doesn't load it.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'user/admin/mine': () => import('./panel/MyBoardsPage.vue'),
  'user/admin/index': () => import('./panel/PanelPage.vue'),
  'user/admin/apply-admin': () => import('./queues/ModeratorApplicationsPage.vue'),
  'user/admin/apply-user': () => import('./queues/MemberApplicationsPage.vue'),
  'user/admin/review': () => import('./queues/ReviewPage.vue'),
  'user/admin/report': () => import('./queues/ReportsPage.vue'),
  'user/admin/ban': () => import('./measures/MutesPage.vue'),
  'user/admin/integral': () => import('./measures/RewardsPage.vue'),
  'user/admin/admin': () => import('./people/ModeratorsPage.vue'),
  'user/admin/member': () => import('./people/MembersPage.vue'),
  'user/admin/invite-member': () => import('./people/InvitePage.vue'),
})
export default pages

/**
 * Type-level only: it merges the table's type into `FeaturePages` and leaves no code at runtime.
 */
declare module '@/community/core/definePages' {
  interface FeaturePages {
    moderation: typeof pages
  }
}
