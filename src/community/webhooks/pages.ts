/*
 * Lists the webhook routes with their page components, which are imported only when needed.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'user/webhook/list': () => import('./SubscriptionsPage.vue'),
  'user/webhook/index': () => import('./SubscriptionPage.vue'),
  'user/webhook/channel': () => import('./ChannelPickerPage.vue'),
  'user/webhook/forum': () => import('./BoardPickerPage.vue'),
  'user/webhook/help': () => import('./HelpPage.vue'),
})
export default pages

/**
 * Merges this table's type into the shared interface, so its routes are known there without being
 * repeated.
 */
declare module '@/community/core/definePages' {
  interface FeaturePages {
    webhooks: typeof pages
  }
}
