import { reactive, ref, shallowRef } from 'vue'
import { bus } from '@/kit/bus'
import { isAppInstalled, requestPayment, supports } from '@/kit/devices'
import { failureText, isUnanswered } from '@/kit/failure'
import { alert, toast } from '@/kit/feedback'
import { onReconnect } from '@/kit/network'
import { onHide, onShow, whileHere } from '@/kit/pages'
import { afterRefusal, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { useVehicleStore } from '@/phone/store/vehicle'
import { createOrder, isOrderPaid, isPayable, preparePayment, withPrice } from './api'
import type { OrderWish, ServiceOrder } from './model'

/** The back-end updates the order, and the vehicle's days of service, a moment after the payment. */
export const RELOAD_DELAY_MS = 1500

interface Payment {
  orderId: string
  step: 'started' | 'away' | 'returned'
  /** Its last status query was refused. */
  wasRefused?: boolean
}

/**
 * Orders that WeChat was given, on whatever page, until the rider knows that they are paid: one can go on paying there
 * after being told that it failed.
 */
const handedOver = new Set<string>()
/**
 * By wish. A rider who closes the sheet or the page and taps again pays the same order, also after a look at another
 * package: the first may have been paid although the answer was lost.
 */
const placed = new Map<string, ServiceOrder>()
bus.on('USER_LOGIN_OUT', () => placed.clear())

/** Pays an order in WeChat. The back-end, not WeChat, tells whether that worked, once the rider is back. */
export function usePayment(onSettled: (isPaid: boolean, orderId?: string) => void) {
  const vehicle = useVehicleStore()
  const isShown = ref(false)
  const orderInfo = shallowRef<ServiceOrder>()
  /** The order that was handed to WeChat, until its outcome is known. */
  let waiting: Payment | undefined
  /** Orders that WeChat may have taken the money for. */
  const unsettled = new Set<string>()
  /** The order whose payment was refused last. */
  let refusedId: string | undefined

  function forget(orderId?: string): void {
    for (const [wish, { id }] of placed) if (id === orderId) placed.delete(wish)
  }

  function open(order: ServiceOrder): void {
    orderInfo.value = order
    isShown.value = true
  }

  /** If not, says why. */
  function canPay(): boolean {
    const isReady = isAppInstalled({ package: 'com.tencent.mm', scheme: 'weixin://' })
    if (!isReady) void alert(t(supports.apps ? 'app.appTip80' : 'device.unavailable'))
    return isReady
  }

  async function create(wish: OrderWish): Promise<ServiceOrder> {
    // When it is refused, its package may no longer be on sale, or the vehicle may have been unbound elsewhere.
    const order = await createOrder(wish).catch(afterRefusal(() => onSettled(false)))
    // The rider may have left the page by now, and pays this one on the next visit.
    placed.set(JSON.stringify(wish), order)
    return order
  }

  const placeOrder = useAction(async (wish: OrderWish) => {
    if (!canPay()) return
    let order = placed.get(JSON.stringify(wish))
    // A rider who looks at the list of orders meanwhile finds it there, and may pay or delete it. But a new one in place
    // of an order that was paid here, without the rider knowing, would take the money twice.
    if (!order || !(unsettled.has(order.id) || (await whileHere(isPayable(order))))) {
      if (order && handedOver.has(order.id) && (await whileHere(isOrderPaid(order.id)))) {
        toast(t('service.paidBefore'))
        return notePaid(order.id)
      }
      order = await whileHere(create(wish))
    }
    open(await whileHere(withPrice(order)))
  })

  function notePaid(orderId: string): void {
    forget(orderId)
    handedOver.delete(orderId)
    renewVehicle()
    setTimeout(renewVehicle, RELOAD_DELAY_MS)
    onSettled(true, orderId)
  }

  /** If this fails, the vehicle tab asks again when it is shown. */
  function renewVehicle(): void {
    vehicle.getCurrCarInfo().catch(() => {})
  }

  /** By the time of the answer, another order may be waiting. */
  function endWaiting(payment: Payment): void {
    if (waiting === payment) waiting = undefined
  }

  const queryPayState = useAction(async () => {
    if (waiting?.step !== 'returned') return
    const asked = waiting
    const isPaid = await isOrderPaid(asked.orderId).catch((reason: unknown) => {
      const isRefused = !isUnanswered(reason)
      // A refusal may pass. If it doesn't, the order can be paid again.
      if (isRefused && asked.wasRefused) endWaiting(asked)
      asked.wasRefused = isRefused
      throw reason
    })
    endWaiting(asked)
    unsettled.delete(asked.orderId)
    if (orderInfo.value?.id === asked.orderId) isShown.value = false
    toast({ text: t(isPaid ? 'app.paySuccess' : 'app.payFail'), icon: isPaid ? 'success' : 'fail' })
    if (isPaid) notePaid(asked.orderId)
    else onSettled(false, asked.orderId)
  })

  /** The back-end may refuse an order that was paid or deleted elsewhere, which the page doesn't show yet. */
  async function noteRefusal(order: ServiceOrder): Promise<void> {
    const { id } = order
    unsettled.delete(id)
    // A refusal may pass. If it doesn't, the next try is a new order.
    if (id === refusedId) forget(id)
    refusedId = id
    onSettled(false)
    if (!(await isPayable(order)) && orderInfo.value?.id === id) isShown.value = false
  }

  const toPay = useAction(
    async () => {
      const order = orderInfo.value
      if (!order || waiting?.step === 'away') return
      // Its last payment may have gone through.
      if (waiting?.step === 'returned' && waiting.orderId === order.id) return queryPayState()
      if (!canPay()) return
      const prepared = await preparePayment(order).catch(afterRefusal(() => noteRefusal(order)))
      // Meanwhile the rider may have closed the sheet, or opened it for another order.
      if (!isShown.value || orderInfo.value?.id !== order.id) return
      waiting = { orderId: order.id, step: 'started' }
      unsettled.add(order.id)
      handedOver.add(order.id)
      requestPayment({ provider: 'wxpay', orderInfo: prepared }).catch((reason: unknown) => {
        // Unless WeChat came up, no status query will follow.
        if (waiting?.step === 'started') toast(failureText(reason))
      })
    },
    { onFailure: (reason) => toast(failureText(reason, t('service.payRequestFailed'))) },
  )

  onHide(() => {
    if (waiting) waiting.step = 'away'
  })
  onShow(() => {
    if (waiting?.step === 'away') waiting.step = 'returned'
    void queryPayState()
  })
  onReconnect(() => void queryPayState())

  return reactive({ isShown, orderInfo, open, placeOrder, toPay })
}
