import { asText } from '@/kit/data'
import { isUnanswered } from '@/kit/failure'
import { t } from '@/kit/text'
import type { Id } from '@/community/api/arguments'
import { payOrder, queryOrder, storePayOrder, type StoreOrder } from '@/community/api/payments'
import { needsLogin } from '@/community/core/http'
import { unsettled } from '@/community/ui/payment/unsettled'

/** No response counts as unpaid: the back-end charges an order only once, whatever is sent next. */
export const isPaid = (order_id: Id): Promise<boolean> => queryOrder({ order_id }).catch(() => false)

/**
 * Resolves with what to tell the member once the order is paid. A response can get lost after the money has moved, and
 * the next try is then refused, so every failure is checked first.
 */
export async function settlePayment(orderId: Id, payment: Promise<string>): Promise<string> {
  try {
    return (await payment) || t('cashier.paid')
  } catch (reason) {
    if (await isPaid(orderId)) return t('cashier.paid')
    throw reason
  }
}

export const payFromWallet = (order: StoreOrder): Promise<string> =>
  settlePayment(order.order_id, storePayOrder(order))

/** `flag` names the kind of points. */
export const payWithPoints = (order_id: Id, flag: string): Promise<string> =>
  settlePayment(order_id, payOrder({ order_id, paytype: 'integral', flag }))

/**
 * The order of which even the question whether it was paid had no answer. The member's next try begins with it, in
 * whatever tab. `name` says what is bought, such as "board:7".
 */
export function unsettledOrder(name: string) {
  const { read, write } = unsettled(name)
  const remember = (orderId?: string) => write(orderId)

  /** For an order whose outcome is known. By then, a later one may be remembered. */
  function forget(orderId: string): void {
    if (asText(read()) === orderId) remember()
  }

  /** Resolves with the order, and what to tell the member, if it was paid. Rejects while nobody can tell. */
  async function findPaid() {
    const orderId = asText(read())
    if (!orderId) return undefined
    const wasPaid = await queryOrder({ order_id: orderId }).catch((reason: unknown) => {
      if (isUnanswered(reason) || needsLogin(reason)) throw reason
      // The back-end no longer knows the order.
      return false
    })
    forget(orderId)
    return wasPaid ? { orderId, info: t('cashier.paidBefore') } : undefined
  }

  return { remember, forget, findPaid }
}

interface PointsPurchase {
  /** That of `unsettledOrder`. */
  name: string
  createOrder: () => Promise<string>
  /** Resolves with what to tell the member. */
  pay: (orderId: string) => Promise<string>
}

/** Orders something and pays for it with points, in one step, unless an earlier try proves to be paid. */
export async function buyWithPoints({ name, createOrder, pay }: PointsPurchase) {
  const { remember, forget, findPaid } = unsettledOrder(name)
  const paid = await findPaid()
  if (paid) return paid
  const orderId = await createOrder()
  remember(orderId)
  try {
    const info = await settlePayment(orderId, pay(orderId))
    forget(orderId)
    return { orderId, info }
  } catch (reason) {
    if (!isUnanswered(reason)) forget(orderId)
    throw reason
  }
}
