import { computed } from 'vue'
import { asNumber } from '@/kit/data'
import { toast } from '@/kit/feedback'
import { usePage, useUntilVisible } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { createColumnOrder, quoteColumnOrder } from '@/community/api/columnOrders'
import { openCashier } from '@/community/cashier'
import { replace } from '@/community/core/routes'
import { usePageChoice } from '@/community/ui/page/pageChoice'
import { afterOrderRefusal } from '@/community/ui/payment/afterOrderRefusal'
import { viewerId } from '@/community/ui/viewer'
import { cashierOrderOf } from './model'

/** The back-end works out every amount; the page only says what is wanted. */
export function useSettlement(id: string, plan: string) {
  const page = usePage()
  const untilVisible = useUntilVisible()
  /** A coupon is good for its owner only. */
  const wantedCouponId = usePageChoice(`coupon${viewerId()}`)

  const quote = useRecord(() => quoteColumnOrder({ id, plan, couponId: wantedCouponId.value }))
  const coupon = computed(() => quote.data?.couponList.find(({ id }) => id === quote.data?.couponId))

  async function checkCoupon(couponId: string): Promise<void> {
    wantedCouponId.value = couponId
    await quote.reload()
  }

  const confirmOrder = useAction(async () => {
    if (!quote.data || quote.isLoading) return
    const quoted = quote.data
    const { couponId, totalPrice: payPrice, pay_integral: payPoints } = quoted
    const order = await createColumnOrder({ id, plan, couponId, payPrice, payPoints }).catch(
      afterOrderRefusal(quote.reload),
    )
    // Whoever has gone back finds the coupon gone.
    if (!page.isVisible) toast(t('columnOrder.placedLate'))
    await untilVisible()
    if (order.pay_price && asNumber(order.pay_price) !== asNumber(payPrice)) {
      // An earlier try went through with another coupon, so the buyer sees that order before paying.
      toast(t('columnOrder.placed'))
      return replace('/packageC/columnsOrder/detail', { query: { id: order.order_id } })
    }
    // The answer may hold no more than the order's number.
    const cashierOrder = cashierOrderOf({ ...order, ...quoted }, 'createOrder')
    // The cashier takes this page's place, so that going back can't lead to a second order.
    await openCashier({ ...cashierOrder, productId: id }, { replacing: true })
  })

  return { quote, coupon, checkCoupon, confirmOrder }
}
