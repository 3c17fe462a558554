/*
 * Carries out the buttons of points orders. `run` looks the action up in a table; some entries
 * open another page, and `seeCode` fills the reactive `code`. Receiving an order and paying with
 * points alone end by loading the order and emitting it on the bus, so `onChange` is called in
 * each place that uses this composable, the caller's own included.
 */
import { reactive } from 'vue'
import { bus } from '@/kit/bus'
import { confirm, toast } from '@/kit/feedback'
import { afterRefusal, settle, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import {
  type PointsOrder,
  pointsOrderDetail,
  PointsOrderState,
  receivePointsOrder,
} from '@/community/api/pointsOrders'
import { open } from '@/community/core/routes'
import { spinUntil, withSpinner } from '@/community/ui/page/spinner'
import { hasCashDue, payAtCashier, payWithPoints } from '../checkout/payOrder'
import { ORDER } from '../links'
import { type OrderAction, readCode } from '../model'

declare module '@/kit/bus' {
  interface BusEvents {
    pointsOrderChanged: [order: PointsOrder]
  }
}

const announce = (order: PointsOrder) => bus.emit('pointsOrderChanged', order)

/** Runs what an order's buttons stand for. `code` drives a `ShopCode`; `onChange` gets an order changed on any page. */
export function useOrderActions(onChange: (order: PointsOrder) => unknown) {
  const code = reactive({ isShown: false, codeText: '', codeImg: '' })

  const actions: Record<OrderAction, (order: PointsOrder) => unknown> = {
    details: ({ order_id }) => open(ORDER, { query: { id: order_id } }),
    async seeCode(order) {
      // It may have been issued since the order was shown.
      const shop_code = order.shop_code || (await withSpinner(pointsOrderDetail(order.order_id))).shop_code
      if (!shop_code) return toast(t('exchange.noCode'))
      // `readCode` sets one of the two fields and empties the other, so a picture from an earlier
      // order doesn't remain beside a text code.
      Object.assign(code, readCode(shop_code), { isShown: true })
    },
    track: ({ ShipperCode, delivery_id }) =>
      open('/packageC/points-order/logistics', { query: { ShipperCode, order_sn: delivery_id } }),
    async receive({ order_id }) {
      if (!(await confirm({ title: t('exchange.askReceive') }))) return
      // `isDone` judges by the order's state on the server: anything beyond shipped counts as
      // received.
      const change = settle({
        name: `receive-points-order:${order_id}`,
        send: () => receivePointsOrder(order_id),
        isDone: async () => (await pointsOrderDetail(order_id))._status._type > PointsOrderState.shipped,
      })
      // The handler for a refusal loads the order and announces it, so that listeners get its
      // current state. If that load fails too, the failure is swallowed.
      const received = await spinUntil(change).catch(
        afterRefusal(() => pointsOrderDetail(order_id).then(announce, () => {})),
      )
      // When the change yields no order, the order is loaded, because listeners need the whole
      // record.
      announce(received ?? (await pointsOrderDetail(order_id)))
    },
    async pay(order) {
      // With cash due, nothing is announced here, as the cashier takes over.
      if (hasCashDue(order)) return payAtCashier(order)
      await payWithPoints(order)
      announce(await pointsOrderDetail(order.order_id))
    },
  }

  const run = useAction(async (action: OrderAction, order: PointsOrder) => actions[action](order), {
    rowOf: (_, { order_id }) => order_id,
  })

  bus.on('pointsOrderChanged', onChange)

  return { code, run }
}
