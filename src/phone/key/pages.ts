/*
 * Registers the pages for the key's log and its cards, each loaded through a dynamic import when
 * needed, and adds this table to the typed routes.
 */
import { definePages } from '@/kit/pages'

const pages = definePages({
  'pages/home/userCar/logsPopup': { overlay: true, page: () => import('./KeyLogPage.vue') },
  'pages/baseInfo/nfc/list': { title: 'key.cards', page: () => import('./cards/KeyCardsPage.vue') },
  'pages/baseInfo/nfc/index': {
    title: 'key.cards',
    scroll: false,
    page: () => import('./cards/CardGuidePage.vue'),
  },
  'pages/baseInfo/nfc/pairing': { title: 'key.cards', page: () => import('./cards/PairingPage.vue') },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    key: typeof pages
  }
}
