/*
 * Runs the buttons of an order. Paying and the actions that open a page return early, while
 * cancelling, receiving and removing share one path: ask, send, report and reload. If the answer
 * to a change gets lost, the order is looked up and its stage tells whether the change took place.
 */
import { bus } from '@/kit/bus'
import { confirm, toast } from '@/kit/feedback'
import { settle, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { cancelOrder, getOrder, receiveOrder, removeOrder } from '@/community/api/mallOrders'
import { type MallOrder, type MallOrderLine, OrderStage } from '@/community/api/records/order'
import { needsLogin, Refused } from '@/community/core/http'
import { wayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import { spinUntil } from '@/community/ui/page/spinner'
import type { OrderAction } from './model'
import { payOrder } from './payOrder'

/**
 * `stage` is where the order must be found for a change to count as done; undefined means that it
 * must be gone.
 */
const CHANGES = {
  cancel: { question: 'order.askCancel', send: cancelOrder, stage: OrderStage.cancelled },
  receive: { question: 'order.askReceive', send: receiveOrder, stage: OrderStage.received },
  remove: { question: 'order.askRemove', send: removeOrder, stage: undefined },
}

/** Undefined for an order that was removed. */
const stageOf = (id: string) =>
  getOrder(id).then(
    ({ _status }) => _status._type,
    (reason) => {
      // A refusal falls through and resolves to undefined. A lost connection or a missing login
      // says nothing about the order, so it is thrown on.
      if (!(reason instanceof Refused) || needsLogin(reason)) throw reason
    },
  )

export const openReview = ({ order_id }: MallOrder, line?: MallOrderLine) =>
  open('/packageB/evaluate/add', { query: { id: order_id, unique: line?.unique, ...wayBack() } })

export const openTeam = ({ pink_id }: MallOrder, pageSource?: 'orderDetail') =>
  open('/packageB/group/orderDetail', { query: { id: pink_id, pageSource } })

/** Runs what an order's buttons stand for. `reload` follows every change, and `onRemoved` a deletion. */
export function useOrderActions(reload: () => unknown, onRemoved = reload) {
  // Paying returns before the reload below, so this event brings the paid order up to date.
  bus.on('orderPaid', reload)

  return useAction(
    async (action: OrderAction, order: MallOrder) => {
      const query = { id: order.order_id }
      if (action === 'pay') return payOrder(order, 'orderList')
      if (action === 'team') return openTeam(order)
      if (action === 'refund')
        return open('/packageB/order/orderReturn', { query: { ...query, ...wayBack() } })
      if (action === 'trace') return open('/packageB/logistics/logistics', { query })
      // Picks the first line without a review; if there is none, the page opens without `unique`.
      if (action === 'review')
        return openReview(
          order,
          order.cartInfo.find(({ is_reply }) => !is_reply),
        )

      // The returns above leave just the three keys of `CHANGES`.
      const { question, send, stage } = CHANGES[action]
      // "Cancel" beside "OK" could mean either.
      const answers = action === 'cancel' && { confirmText: t('order.cancel'), cancelText: t('order.keep') }
      if (!(await confirm({ title: t(question), danger: action !== 'receive', ...answers }))) return
      // The name holds action and order, which keeps changes to different orders apart.
      const change = settle({
        name: `${action}-order:${order.order_id}`,
        send: () => send(order.order_id),
        // For a removal both sides are undefined once the lookup is refused.
        isDone: async () => (await stageOf(order.order_id)) === stage,
      })
      const text = await spinUntil(change).catch((reason) => {
        // The order may have moved on.
        reload()
        // Thrown on, so that the failure still reaches `useAction`.
        throw reason
      })
      toast({ text: text || t('order.changed'), icon: 'success' })
      // `onRemoved` is handed back uncalled, whereas `reload` is called here.
      return action === 'remove' ? onRemoved : reload()
    },
    { rowOf: (_, { order_id }) => order_id },
  )
}
