/*
 * Lists the two report pages by path, each imported on demand, and adds them to the `FeaturePages`
 * type.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageA/report/report': () => import('./ReportPage.vue'),
  'packageB/report/report': () => import('./ComplaintPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    report: typeof pages
  }
}
