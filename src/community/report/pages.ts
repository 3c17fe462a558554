import { definePages } from '@/community/app'

const pages = definePages({
  'packageA/report/report': () => import('./ReportPage.vue'),
  'packageB/report/report': () => import('./ComplaintPage.vue'),
})
export default pages

declare module '@/community/app' {
  interface PageTables {
    report: typeof pages
  }
}
