import { definePages } from '@/community/app'

export default definePages({
  'packageB/question/questionnaire': () => import('./AnsweringPage.vue'),
  'packageB/question/answer': () => import('./results/ResultsPage.vue'),
  'packageB/question/answer-list': () => import('./sheets/SheetListPage.vue'),
  'packageB/question/user-answer': () => import('./sheets/SheetPage.vue'),
})
