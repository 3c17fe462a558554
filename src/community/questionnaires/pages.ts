/*
 * Ties the paths of the questionnaire pages to components that are loaded on demand.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageB/question/questionnaire': () => import('./AnsweringPage.vue'),
  'packageB/question/answer': () => import('./results/ResultsPage.vue'),
  'packageB/question/answer-list': () => import('./sheets/SheetListPage.vue'),
  'packageB/question/user-answer': () => import('./sheets/SheetPage.vue'),
})
export default pages

/**
 * Merges the table's type into the shared interface, so a path is added above only.
 */
declare module '@/community/core/definePages' {
  interface FeaturePages {
    questionnaires: typeof pages
  }
}
