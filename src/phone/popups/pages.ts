import { definePages } from '@/kit/pages'

const overlay = true

export default definePages({
  'pages/popup/pagePopup': { overlay, page: () => import('./PagePopupPage.vue') },
  'pages/popup/noticePopup': { overlay, page: () => import('./NoticePopupPage.vue') },
  'pages/popup/activityPopup': { overlay, page: () => import('./ActivityPopupPage.vue') },
  'pages/popup/upgradePopup': { overlay, page: () => import('./UpgradePopupPage.vue') },
  'pages/popup/videoPlayer': {
    bar: 'transparent',
    barText: 'white',
    background: '#000',
    scroll: false,
    page: () => import('./VideoPlayerPage.vue'),
  },
})
