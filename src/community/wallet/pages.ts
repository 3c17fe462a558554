/*
 * Maps the wallet's route paths to functions that import their pages on demand, and adds the
 * resulting type to FeaturePages.
 */
import { definePages } from '@/community/core/definePages'

/**
 * The bill list and the withdrawal record open the same BillListPage, so that page has to work
 * under both routes. The paths of bill_plan, withdraw_plan and enter_code are also keys of
 * PageChannels, and a renamed route has to be renamed there too.
 */
const pages = definePages({
  'packageB/wallet/wallet': () => import('./WalletPage.vue'),
  'packageB/wallet/problem': () => import('./ProblemPage.vue'),
  'packageB/wallet/agreement': () => import('./AgreementPage.vue'),
  'packageB/wallet/recharge': () => import('./topUp/TopUpPage.vue'),
  'packageB/wallet/config_code': () => import('./password/NewPasswordPage.vue'),
  'packageB/wallet/enter_code': () => import('./password/RepeatPasswordPage.vue'),
  'packageB/wallet/wallet_config': () => import('./password/WalletSettingsPage.vue'),
  'packageB/wallet/forget_code': () => import('./password/ResetPasswordPage.vue'),
  'packageB/wallet/wallet_bill': () => import('./bills/BillListPage.vue'),
  'packageB/wallet/withdraw_record': () => import('./bills/BillListPage.vue'),
  'packageB/wallet/bill_plan': () => import('./bills/BillPage.vue'),
  'packageB/wallet/withdraw_plan': () => import('./withdrawal/WithdrawalProgressPage.vue'),
  'packageB/wallet/wallet_withdraw': () => import('./withdrawal/WithdrawPage.vue'),
})
export default pages

/**
 * Merges with the wallet's entry only, so other features can add theirs to the same interface.
 */
declare module '@/community/core/definePages' {
  interface FeaturePages {
    wallet: typeof pages
  }
}
