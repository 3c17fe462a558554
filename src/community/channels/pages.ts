import { definePages } from '@/community/app'

const guide = () => import('./guide/GuidePage.vue')

export default definePages({
  'packageA/channel/index': () => import('./directory/ChannelsPage.vue'),
  'packageA/channel/detail': () => import('./ChannelPage.vue'),
  'packageA/channel/guide': guide,
  'packageA/channel/guide-channel': guide,
  'packageA/channel/recommend': () => import('./PushPage.vue'),
})
