/*
 * Maps page paths to their components and exports the table made by `definePages`. Each component
 * is a dynamic import, so it is fetched when its page is needed and not along with this table.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'pages/message-page/index': () => import('./hub/MessagesPage.vue'),
  'user/message/push-message': () => import('./notices/OfficialPage.vue'),
  'user/message/sys-news': () => import('./notices/SystemNoticesPage.vue'),
  'user/message/diy-message': () => import('./notices/CustomMessagesPage.vue'),
  'user/message/at-my': () => import('./mentions/MentionsPage.vue'),
  'user/message/comments': () => import('./interactions/CommentsPage.vue'),
  'user/message/like-page': () => import('./interactions/LikesPage.vue'),
  'user/message/new-follow': () => import('./interactions/FollowersPage.vue'),
  'user/message/new-dynamic': () => import('./interactions/NewPostsPage.vue'),
  'user/message/alternate': () => import('./interactions/GoodsVisitsPage.vue'),
})
export default pages

/**
 * Adds the table's type to the shared interface, so the type follows the paths above without being
 * written out twice.
 */
declare module '@/community/core/definePages' {
  interface FeaturePages {
    messages: typeof pages
  }
}
