/*
 * Maps the cashier's two routes to components that load on demand, and merges their type into
 * `FeaturePages`.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageB/pay/pay': () => import('./CashierPage.vue'),
  'packageB/pay/pay_success': () => import('./PayResultPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    cashier: typeof pages
  }
}
