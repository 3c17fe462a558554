/*
 * Declares the pages that show web documents and adds their routes to the app's page table. Each
 * component is loaded through its own `import()`.
 */
import { definePages } from '@/kit/pages'

const full = { bar: 'none', scroll: false } as const

const pages = definePages({
  'pages/webview/webview1': { ...full, title: 'tab.community', page: () => import('./CommunityTabPage.vue') },
  'pages/webview/webview2': { ...full, title: 'tab.community', page: () => import('./CommunityPage.vue') },
  'pages/webview/webview': { title: '', scroll: false, page: () => import('./WebPage.vue') },
  'pages/webview/webviewFull': {
    ...full,
    title: 'community.rideReport',
    page: () => import('./RideReportWebPage.vue'),
  },
})
export default pages

/**
 * Merges with the interface in routes, which thereby learns the types of these pages.
 */
declare module '@/phone/core/routes' {
  interface PageTables {
    communityHost: typeof pages
  }
}
