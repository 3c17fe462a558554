/*
 * Turns the mall's common destinations into calls, so that callers needn't know page paths or
 * query names. The mall's index goes through `routerTo`, the others through `open`.
 */
import type { Purchase } from '@/community/api/mallOrders'
import { routerTo } from '@/community/core/navigation'
import { open } from '@/community/core/routes'

export const openMall = () => routerTo({ url: '/pages/mix-mall/index/index' })
export const openCart = () => open('/packageB/cart/cart')
export const openProduct = (id: string) => open('/packageB/product/product', { query: { id } })
export const openCheckout = (purchase: Purchase) => open('/packageB/order/createOrder', { query: purchase })
