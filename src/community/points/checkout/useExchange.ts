/*
 * Drives the exchange of points for goods: it loads the goods, keeps the unsent form with its
 * delivery address, and places the order. `confirmOrder` splits by `costOf`: an order with cash
 * due is placed and then handed to the cashier, while one that costs points alone is placed and
 * paid through `buyWithPoints` after a question. Both branches share `placeOrder` and the address
 * check, clear the form once they have succeeded, and return the navigation as a function instead
 * of running it themselves.
 */
import { confirm, toast } from '@/kit/feedback'
import { onBackRequest, usePage } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { pointsAddresses } from '@/community/api/addresses'
import { getPointsGoodsDetail } from '@/community/api/pointsGoods'
import { pointsOrderConfirm, pointsOrderPay } from '@/community/api/pointsOrders'
import type { PointsGoods } from '@/community/api/records/pointsGoods'
import { buyWithPoints } from '@/community/cashier'
import { historyBack } from '@/community/core/navigation/back'
import { replace } from '@/community/core/routes'
import { useUnsentRecord } from '@/community/ui/inputs/unsentForm'
import { afterOrderRefusal } from '@/community/ui/payment/afterOrderRefusal'
import { planText } from '@/community/ui/payment/planText'
import { readDelivery, useDeliveryAddress } from '@/community/ui/shop/addresses/deliveryAddress'
import { ORDER } from '../links'
import { costOf, planOf } from '../model'
import { payAtCashier } from './payOrder'

const askToSpend = (goods: PointsGoods) =>
  confirm({
    title: t('exchange.ask'),
    content: t('exchange.askNote', { price: planText(planOf(goods)), name: goods.store_name }),
  })

export function useExchange(id: string) {
  const page = usePage()
  const goods = useRecord(() => getPointsGoodsDetail({ id }))
  const { form, clear } = useUnsentRecord(`exchange:${id}`, readDelivery, { isPrivate: true })
  const { address, addressHint, setAddress, askForAddress, requireShownAddress } = useDeliveryAddress(
    pointsAddresses,
    form,
  )

  const confirmOrder = useAction(async () => {
    const { data } = goods
    if (!data) return
    // Virtual goods are ordered without an address, so neither the request for one nor the check
    // below applies to them.
    const addressId = data.is_virtual ? undefined : address.data?.id
    if (!data.is_virtual && !addressId) return askForAddress(t('exchange.needsAddress'))
    const { totalPrice: payPrice, points: payPoints } = costOf(data)
    const check = addressId ? requireShownAddress : undefined
    const placeOrder = () =>
      pointsOrderConfirm({ id, addressId, mark: form.mark, payPrice, payPoints }).catch(
        afterOrderRefusal(goods.reload),
      )

    // `totalPrice` is text with two decimals, and even '0.00' is truthy, so it must become a
    // number first. '0.00' gives 0 and leads to the points branch, while '6.00' of postage alone
    // leads to the cashier.
    if (Number(payPrice)) {
      await check?.()
      // The cashier is the second step.
      const order = await placeOrder()
      // The order exists from here on, so the form is cleared without waiting for the payment.
      clear()
      // Whoever has gone back may take the goods for exchanged.
      if (!page.isVisible) toast(t('exchange.placedLate'))
      // The answer may hold no more than the order's number.
      return () => payAtCashier({ ...order, pay_score: payPoints, product_info: data })
    }
    if (!(await askToSpend(data))) return
    const { orderId, info } = await buyWithPoints({
      name: `exchange:${id}`,
      check,
      // Creation and payment are passed separately, and only the order's number links them.
      createOrder: async () => (await placeOrder()).order_id,
      pay: pointsOrderPay,
    })
    toast({ text: info, icon: 'success' })
    clear()
    return () => replace(ORDER, { query: { id: orderId } })
  })

  function goBack(): Promise<void> {
    clear()
    return historyBack()
  }

  // A way back that doesn't call `goBack` has to clear the form as well.
  onBackRequest(clear)

  return { goods, address, addressHint, setAddress, form, confirmOrder, goBack }
}
