import { lazyView } from '@/kit/pages'

/** Whoever only pays doesn't load the cashier's own screen. */
export const CashierView = lazyView(() => import('./CashierView.vue'))

export { backToOpener, openCashier, openTopUp, preloadCashier } from './openCashier'
export { type CashierOrder, PayChannelScope, PayReturnRoute, readOrder } from './order'
export { default as PaymantUpPop } from './PaymantUpPop.vue'
export { buyWithPoints, payFromWallet, payWithPoints, settlePayment, unsettledOrder } from './payments'
export { payThroughProvider } from './providers'
export { type TipChannel, tipPaymentChannels } from './tipPaymentChannels'
export { usePasswordPrompt } from './usePasswordPrompt'
export { useWeChatBindingReturn } from './weChatBinding'
