import { definePages } from '@/community/app'

export default definePages({
  'packageB/pay/pay': () => import('./CashierPage.vue'),
  'packageB/pay/pay_success': () => import('./PayResultPage.vue'),
})
