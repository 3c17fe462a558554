import { definePages } from '@/community/app'

const pages = definePages({
  'packageB/pay/pay': () => import('./CashierPage.vue'),
  'packageB/pay/pay_success': () => import('./PayResultPage.vue'),
})
export default pages

declare module '@/community/app' {
  interface PageTables {
    cashier: typeof pages
  }
}
