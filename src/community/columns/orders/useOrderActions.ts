/*
 * Carries out the action chosen for an order. Paying, viewing and reviewing only open another
 * page; cancelling and receiving ask first, then send a change described in `CHANGES`. `settle`
 * gets the request along with a way to look up whether it took effect, and the caller's `onChange`
 * runs before the success is announced.
 */
import { bus } from '@/kit/bus'
import { confirm, toast } from '@/kit/feedback'
import { settle, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { cancelColumnOrder, getColumnOrder, receiveColumnOrder } from '@/community/api/columnOrders'
import { type ColumnOrder, ColumnOrderState } from '@/community/api/records/column'
import { openCashier } from '@/community/cashier'
import { wayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import { spinUntil } from '@/community/ui/page/spinner'
import { cashierOrderOf, type OrderAction } from './model'

const CHANGES = {
  cancel: {
    question: 'columnOrder.askCancel',
    send: cancelColumnOrder,
    // Relies on the order of the state numbers: whatever lies below `unpaid` counts as cancelled,
    // and whatever lies above `delivered` as received.
    isDone: (state: number) => state < ColumnOrderState.unpaid,
  },
  receive: {
    question: 'columnOrder.askReceive',
    send: receiveColumnOrder,
    isDone: (state: number) => state > ColumnOrderState.delivered,
  },
}

/** Runs what an order's buttons stand for. `onChange` follows every try to change the order, which may have moved on. */
export function useOrderActions(onChange: () => unknown) {
  // A payment is completed outside this action, so its outcome comes in over the bus.
  bus.on('orderPaid', onChange)

  return useAction(
    async (action: OrderAction, order: ColumnOrder) => {
      const query = { id: order.order_id }
      if (action === 'pay') return openCashier(cashierOrderOf(order, 'orderList'))
      if (action === 'details') return open('/packageC/columnsOrder/detail', { query })
      if (action === 'review')
        return open('/packageC/columnsEvaluate/add', { query: { ...query, ...wayBack() } })

      // The returns above leave only the two actions that `CHANGES` knows.
      const { question, send, isDone } = CHANGES[action]
      // "Cancel" beside "OK" could mean either.
      const answers = action === 'cancel' && {
        danger: true,
        confirmText: t('columnOrder.cancel'),
        cancelText: t('columnOrder.keep'),
      }
      if (!(await confirm({ title: t(question), ...answers }))) return
      const change = settle({
        name: `${action}-column-order:${order.order_id}`,
        send: () => send(order.order_id),
        // Fetches the order anew, because the one passed in still shows the state from before the
        // request.
        isDone: async () => isDone((await getColumnOrder(order.order_id))._status._type),
      })
      // `finally` runs `onChange` after a failure too, then passes the failure on, which skips the
      // toast.
      const text = await spinUntil(change.finally(onChange))
      toast({ text: text || t('columnOrder.changed'), icon: 'success' })
    },
    { rowOf: (_, { order_id }) => order_id },
  )
}
