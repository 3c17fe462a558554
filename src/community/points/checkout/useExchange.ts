import { confirm, toast } from '@/kit/feedback'
import { useUntilVisible } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { pointsAddresses } from '@/community/api/addresses'
import { getPointsGoodsDetail } from '@/community/api/pointsGoods'
import { pointsOrderConfirm, PointsOrderState } from '@/community/api/pointsOrders'
import type { PointsGoods } from '@/community/api/records/pointsGoods'
import { Refused } from '@/community/core/http'
import { replace } from '@/community/core/routes'
import { useUnsentText } from '@/community/ui/inputs/unsentText'
import { planText } from '@/community/ui/payment/planText'
import { useRequestKey } from '@/community/ui/payment/requestKey'
import { useDeliveryAddress } from '@/community/ui/shop/addresses/deliveryAddress'
import { ORDER } from '../links'
import { costOf, planOf } from '../model'
import { hasCashDue, payAtCashier, payWithPoints } from './payOrder'

const askToSpend = (goods: PointsGoods) =>
  confirm({
    title: t('exchange.ask'),
    content: t('exchange.askNote', { price: planText(planOf(goods)), name: goods.store_name }),
  })

export function useExchange(id: string) {
  const untilVisible = useUntilVisible()
  const goods = useRecord(() => getPointsGoodsDetail({ id }))
  const { address, addressHint, setAddress } = useDeliveryAddress(pointsAddresses)
  const mark = useUnsentText(`exchange:${id}`)
  const orderKey = useRequestKey(`exchange:${id}`)

  async function reloadAfterRefusal(reason: unknown): Promise<never> {
    // The price may have changed.
    if (reason instanceof Refused) await goods.reload()
    throw reason
  }

  const confirmOrder = useAction(async () => {
    const { data } = goods
    if (!data) return
    const addressId = data.is_virtual ? undefined : address.data?.id
    if (!data.is_virtual && !addressId) return toast(addressHint.value ?? t('exchange.needsAddress'))
    const payPrice = costOf(data).totalPrice
    // With cash due, the cashier is the second step.
    if (!Number(payPrice) && !(await askToSpend(data))) return

    const key = orderKey.take()
    const order = await pointsOrderConfirm({ id, key, addressId, mark: mark.value, payPrice }).catch(
      reloadAfterRefusal,
    )
    const isPaid = order._status._type !== PointsOrderState.unpaid
    const needsCashier = !isPaid && hasCashDue(order)
    // An earlier try went through although its response was lost.
    if (isPaid) toast(t('exchange.alreadyDone'))
    else if (!needsCashier) await payWithPoints(order)
    // Also if the rider has left meanwhile, or their next exchange would count as this one.
    mark.value = ''
    orderKey.clear()
    await untilVisible()
    await (needsCashier ? payAtCashier(order) : replace(ORDER, { query: { id: order.order_id } }))
  })

  return { goods, address, addressHint, setAddress, mark, confirmOrder }
}
