import { definePages } from '@/community/app'

export default definePages({
  'packageA/report/report': () => import('./ReportPage.vue'),
  'packageB/report/report': () => import('./ComplaintPage.vue'),
})
