/*
 * Declares a page and an overlay, with the messages that each may exchange. The stack page takes a
 * greeting and sends an answer; the overlay only sends the choice.
 */
import { definePages } from '@/kit/pages'

/** Demo pages for navigation and for messages between pages. */
const pages = definePages({
  'gallery/stack': {
    title: 'gallery.stack',
    pullDown: true,
    buttons: [{ icon: 'share' }],
    page: () => import('./StackDemoPage.vue'),
  },
  'gallery/question': { overlay: true, page: () => import('./StackOverlayPage.vue') },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    galleryStack: typeof pages
  }
}

/**
 * The keys are routes with a leading slash, unlike those in the table above. Each tuple lists a
 * message's arguments.
 */
declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/gallery/stack': { receives: { greeting: [text: string] }; sends: { answer: [text: string] } }
    '/gallery/question': { sends: { chosen: [answer: string] } }
  }
}
