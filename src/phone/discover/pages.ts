/*
 * Declares the two discover pages and makes them known to the typed routes. Components are
 * imported when `page` is called. The article page has no address in its route: it receives its
 * article in a `getWebUrl` message.
 */
import { definePages } from '@/kit/pages'
import type { WebArticle } from './model'

const pages = definePages({
  'pages/home/findPage/findPage': {
    title: 'tab.discover',
    bar: 'none',
    scroll: false,
    page: () => import('./DiscoverPage.vue'),
  },
  'pages/home/findPage/webview': {
    title: 'tab.discover',
    scroll: false,
    page: () => import('./ArticlePage.vue'),
  },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    discover: typeof pages
  }
}

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/pages/home/findPage/webview': { receives: { getWebUrl: [article: WebArticle] } }
  }
}
