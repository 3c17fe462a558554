/*
 * Maps the channel routes to pages that are imported on demand, and adds them to the shared type
 * of feature pages.
 */
import { definePages } from '@/community/core/definePages'

/**
 * Two routes share this page.
 */
const guide = () => import('./guide/GuidePage.vue')

const pages = definePages({
  'packageA/channel/index': () => import('./directory/ChannelsPage.vue'),
  'packageA/channel/detail': () => import('./ChannelPage.vue'),
  'packageA/channel/guide': guide,
  'packageA/channel/guide-channel': guide,
  'packageA/channel/recommend': () => import('./PushPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    channels: typeof pages
  }
}
