import { confirm, toast } from '@/kit/feedback'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { cancelColumnOrder, receiveColumnOrder } from '@/community/api/columnOrders'
import type { ColumnOrder } from '@/community/api/records/column'
import { openCashier } from '@/community/cashier'
import { open } from '@/community/core/routes'
import { cashierOrderOf, type OrderAction } from './model'

const CHANGES = {
  cancel: { question: 'columnOrder.askCancel', send: cancelColumnOrder },
  receive: { question: 'columnOrder.askReceive', send: receiveColumnOrder },
}

/** Runs what an order's buttons stand for. `onChange` follows an action that has changed the order. */
export const useOrderActions = (onChange: () => unknown) =>
  useAction(async (action: OrderAction, order: ColumnOrder) => {
    const query = { id: order.order_id }
    if (action === 'pay') return openCashier(cashierOrderOf(order, 'orderList'))
    if (action === 'details') return open('/packageC/columnsOrder/detail', { query })
    if (action === 'review') return open('/packageC/columnsEvaluate/add', { query })

    const { question, send } = CHANGES[action]
    // "Cancel" beside "OK" could mean either.
    const answers = action === 'cancel' && {
      danger: true,
      confirmText: t('columnOrder.cancel'),
      cancelText: t('columnOrder.keep'),
    }
    if (!(await confirm({ title: t(question), ...answers }))) return
    toast({ text: await send(order.order_id), icon: 'success' })
    return onChange()
  })
