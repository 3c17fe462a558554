import { asText } from '@/kit/data'
import { Cancelled, isUnanswered } from '@/kit/failure'
import { t } from '@/kit/text'
import type { Id } from '@/community/api/arguments'
import { payOrder, storePayOrder, type StoreOrder } from '@/community/api/payments'
import { queryOrder } from '@/community/api/placedOrders'
import { needsLogin } from '@/community/core/http'
import { unsettled } from '@/community/ui/payment/unsettled'

/** No response counts as unpaid: the back-end charges an order only once, whatever is sent next. */
export const isPaid = (orderId: Id): Promise<boolean> =>
  queryOrder(orderId).then(
    (state) => state === 'paid',
    () => false,
  )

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
 * An order that may be paid: even the question had no answer, or the member has left to pay elsewhere. The next try begins
 * with it, in whatever tab. `name` says what is bought, such as "board:7".
 */
export function unsettledOrder(name: string) {
  const { read, write } = unsettled(name)
  const remember = (orderId: string) => write(orderId)

  /** For an order whose outcome is known. By then, a later one may be remembered. */
  function forget(orderId: string): void {
    if (asText(read()) === orderId) write()
  }

  /** Resolves with the order, and what to tell the member, if it was paid. Rejects while nobody can tell. */
  async function findPaid() {
    const orderId = asText(read())
    if (!orderId) return undefined
    const state = await queryOrder(orderId).catch((reason: unknown) => {
      if (isUnanswered(reason) || needsLogin(reason)) throw reason
      // The back-end no longer knows the order.
      return 'closed'
    })
    // A payment outside may be reported late.
    if (state !== 'unpaid') forget(orderId)
    return state === 'paid' ? { orderId, info: t('cashier.paidBefore') } : undefined
  }

  return { remember, forget, findPaid }
}

interface PointsPurchase {
  /** That of `unsettledOrder`. */
  name: string
  /** What has to hold before anything is ordered. No later try waits for it: it need not end if its page closes. */
  check?: () => Promise<void>
  createOrder: () => Promise<string>
  /** Resolves with what to tell the member. */
  pay: (orderId: string) => Promise<string>
}

type Purchase = Awaited<ReturnType<typeof orderAndPay>>

/** The latest try of each purchase, by its name. It waits for what came of those before it, then for its own payment. */
const tries = new Map<string, { outcome: Promise<Purchase | undefined> }>()

/**
 * Orders something and pays for it with points, in one step, unless an earlier try proves to be paid. One that is still
 * under way, since the member has left its page and come back, is waited for.
 */
export async function buyWithPoints({ check, ...purchase }: PointsPurchase): Promise<Purchase> {
  const { name } = purchase
  const current = { outcome: findEarlier(name) }
  tries.set(name, current)
  try {
    const paid = await current.outcome
    if (paid) return paid
    await check?.()
    // Of several that have waited, only the latest may order.
    if (tries.get(name) !== current) throw new Cancelled()
    return await (current.outcome = orderAndPay(purchase))
  } finally {
    if (tries.get(name) === current) tries.delete(name)
  }
}

async function findEarlier(name: string): Promise<Purchase | undefined> {
  const { findPaid } = unsettledOrder(name)
  const earlier = tries.get(name)?.outcome
  if (!earlier) return findPaid()
  // The back-end may know of a payment long before its answer arrives.
  const paid = (await findPaid().catch(() => undefined)) ?? (await earlier.catch(() => undefined))
  return paid ? { ...paid, info: t('cashier.paidBefore') } : findPaid()
}

async function orderAndPay({ name, createOrder, pay }: Omit<PointsPurchase, 'check'>) {
  const { remember, forget } = unsettledOrder(name)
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
