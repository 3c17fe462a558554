import { asRecord, asText, type DataRecord } from '@/kit/data'
import type { Failure } from '@/kit/failure'
import { t } from '@/kit/text'
import { type CommunityHttpReply, dataOf, http } from '@/community/core/http'
import type { Id } from './arguments'

export type OrderState = 'unpaid' | 'paid' | 'closed'

const tradeStates: Partial<Record<string, OrderState>> = {
  SUCCESS: 'paid',
  REFUND: 'closed',
  CLOSED: 'closed',
}

/** Of an order of any type. */
export const queryOrder = (order_id: Id): Promise<OrderState> =>
  http
    .post('/payapi/Index/query_order', { order_id })
    .then(dataOf(({ trade_state }) => tradeStates[asText(trade_state)] ?? 'unpaid'))

/** Looks up the state of an order whose record has one. */
export const stateBy =
  (getOrder: (id: string) => Promise<{ _status: { _type: number } }>) =>
  async (id: string): Promise<OrderState> => {
    const { _type } = (await getOrder(id))._status
    return _type === 0 ? 'unpaid' : _type > 0 ? 'paid' : 'closed'
  }

/**
 * Reads the order that a request has placed. After a lost answer it may be that of an earlier try, as it was then. If it
 * has been paid or closed since, the member is told so, and their next try places a new one.
 */
export function placedOrder<Order>(
  read: (data: DataRecord) => Order,
  getState: (id: string) => Promise<OrderState> = queryOrder,
) {
  return async (reply: CommunityHttpReply): Promise<Order> => {
    const order = dataOf(read)(reply)
    const { order_id, orderId = order_id } = asRecord(reply.data.data)
    // Without an answer the order is gone on with, since paying finds out as well.
    const state = reply.isRepeat && orderId ? await getState(asText(orderId)).catch(() => 'unpaid') : 'unpaid'
    if (state !== 'unpaid') throw { code: 0, message: t(`payment.earlier.${state}`) } satisfies Failure
    return order
  }
}
