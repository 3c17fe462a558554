/*
 * Defines the popups and the video player as pages, and types the events they exchange with their
 * openers. Four of them are overlays; the player is a page of its own with a black background. An
 * opener sends the content over the channel after opening, so the event names and payloads here
 * must match on both sides.
 */
import { definePages } from '@/kit/pages'
import type { Offer } from '@/phone/ui/offers/offers'
import type { AppVersion, Notice } from './model'

const overlay = true

const pages = definePages({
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
export default pages

/**
 * Adds these routes to the table that the app's typed navigation draws on.
 */
declare module '@/phone/core/routes' {
  interface PageTables {
    popups: typeof pages
  }
}

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/pages/popup/noticePopup': { receives: { setData: [Notice] }; sends: { readNotice: [Notice] } }
    '/pages/popup/activityPopup': { receives: { 'activityPopup:setData': [{ data: Offer[] }] } }
    '/pages/popup/upgradePopup': {
      /**
       * The payload is wrapped in an object, unlike the bare `Notice` of the notice popup.
       */
      receives: { upgradePopup_setVersionInfo: [{ versionInfo: AppVersion }] }
      /** Something else, such as a widget link, has closed the popup of a required update. */
      sends: { stillRequired: [] }
    }
    '/pages/popup/videoPlayer': { receives: { data: [{ videoInfo: { url?: string } }] } }
  }
}
