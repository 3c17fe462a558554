/*
 * Defines the message center, the message detail page and the help notices, with each component
 * imported when its page is asked for. The declarations below add these routes and the detail
 * page's channel events to the app-wide types, so that `open` and `useChannel` can check them.
 */
import { definePages } from '@/kit/pages'
import type { AppMessage } from './model'

const pages = definePages({
  'pages/home/userPage/messageCenter': {
    title: 'app.userPage.message',
    scroll: false,
    page: () => import('./MessageCenterPage.vue'),
  },
  'pages/home/userPage/messageDetail': { title: 'messages.detail', page: () => import('./MessagePage.vue') },
  'pages/home/userCar/helpPushList': {
    title: 'app.pushHelp',
    scroll: false,
    page: () => import('./PushHelpPage.vue'),
  },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    messages: typeof pages
  }
}

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/pages/home/userPage/messageDetail': {
      /** The list hands over the whole message, a push only its id. */
      receives: { transmitData: [message: AppMessage]; transmitData1: [message: { msgId: string }] }
    }
  }
}
