import { computed } from 'vue'
import { useAction, useRecord } from '@/kit/state'
import { createColumnOrder, quoteColumnOrder } from '@/community/api/columnOrders'
import { openCashier } from '@/community/cashier'
import { Refused } from '@/community/core/http'
import { newRequestKey } from '@/community/core/requestKey'
import { cashierOrderOf } from './model'

/** The back-end works out every amount; the page only says what is wanted. */
export function useSettlement(id: string, plan: string) {
  const key = newRequestKey()
  let wantedCouponId = ''

  const quote = useRecord(() => quoteColumnOrder({ id, plan, couponId: wantedCouponId }))
  const coupon = computed(() => quote.data?.couponList.find(({ id }) => id === quote.data?.couponId))

  async function checkCoupon(couponId: string): Promise<void> {
    wantedCouponId = couponId
    await quote.reload()
  }

  const confirmOrder = useAction(async () => {
    if (!quote.data || quote.isLoading) return
    const { couponId, totalPrice } = quote.data
    const order = await createColumnOrder({ id, plan, couponId, key, payPrice: totalPrice }).catch(
      async (reason) => {
        // The price may have changed.
        if (reason instanceof Refused) await quote.reload()
        throw reason
      },
    )
    // The cashier takes this page's place, so that going back can't lead to a second order.
    await openCashier(cashierOrderOf(order, 'createOrder'), { replacing: true })
  })

  return { quote, coupon, checkCoupon, confirmOrder }
}
