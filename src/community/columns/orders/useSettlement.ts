import { computed } from 'vue'
import { toast } from '@/kit/feedback'
import { useUntilVisible } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { createColumnOrder, quoteColumnOrder } from '@/community/api/columnOrders'
import { ColumnOrderState } from '@/community/api/records/column'
import { openCashier } from '@/community/cashier'
import { Refused } from '@/community/core/http'
import { replace } from '@/community/core/routes'
import { useRequestKey } from '@/community/ui/payment/requestKey'
import { cashierOrderOf } from './model'

/** The back-end works out every amount; the page only says what is wanted. */
export function useSettlement(id: string, plan: string) {
  const untilVisible = useUntilVisible()
  const orderKey = useRequestKey(`column:${id}:${plan}`)
  let wantedCouponId = ''

  const quote = useRecord(() => quoteColumnOrder({ id, plan, couponId: wantedCouponId }))
  const coupon = computed(() => quote.data?.couponList.find(({ id }) => id === quote.data?.couponId))

  async function checkCoupon(couponId: string): Promise<void> {
    wantedCouponId = couponId
    await quote.reload()
  }

  const placeOrder = (couponId: string, payPrice: string) =>
    createColumnOrder({ id, plan, couponId, payPrice, key: orderKey.take() }).catch(async (reason) => {
      // The price may have changed.
      if (reason instanceof Refused) await quote.reload()
      throw reason
    })

  const confirmOrder = useAction(async () => {
    if (!quote.data || quote.isLoading) return
    const { couponId, totalPrice } = quote.data
    const isRepeated = Boolean(orderKey.pending())
    let order = await placeOrder(couponId, totalPrice)
    if (isRepeated && order._status._type !== ColumnOrderState.unpaid) {
      // One from an earlier visit that has since been paid or closed: this is a new purchase.
      orderKey.clear()
      order = await placeOrder(couponId, totalPrice)
    }
    await untilVisible()
    orderKey.clear()
    if (isRepeated && Number(order.pay_price) !== Number(totalPrice)) {
      // An earlier try went through with another coupon, so the buyer sees that order before paying.
      toast(t('columnOrder.placed'))
      return replace('/packageC/columnsOrder/detail', { query: { id: order.order_id } })
    }
    // The cashier takes this page's place, so that going back can't lead to a second order.
    await openCashier(cashierOrderOf(order, 'createOrder'), { replacing: true })
  })

  return { quote, coupon, checkCoupon, confirmOrder }
}
