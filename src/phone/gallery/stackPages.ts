import { definePages } from '@/kit/pages'

/** Pages that show how pages come, go and talk to each other. */
export default definePages({
  'gallery/stack': {
    title: 'gallery.stack',
    pullDown: true,
    buttons: [{ icon: 'share' }],
    page: () => import('./StackDemoPage.vue'),
  },
  'gallery/question': { overlay: true, page: () => import('./StackOverlayPage.vue') },
})
