import { definePages } from '@/community/app'

const pages = definePages({
  'packageC/immersive-browse/immersive-browse': () => import('./ImmersivePage.vue'),
})
export default pages

declare module '@/community/app' {
  interface PageTables {
    immersive: typeof pages
  }
}
