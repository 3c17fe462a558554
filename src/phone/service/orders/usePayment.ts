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
import { createOrder, isOrderPaid, isPayable, preparePayment, wasPaid, withPrice } from './api'
import type { OrderWish, ServiceOrder } from './model'

/** The back-end updates the order, and the vehicle's days of service, a moment after the payment. */
export const RELOAD_DELAY_MS = 1500

interface Payment {
  orderId: string
  step: 'started' | 'away' | 'returned'
  /** Its last status query was refused. */
  wasRefused?: boolean
}

interface PlacedOrder {
  order: ServiceOrder
  wish: string
  /** WeChat was given it, on whatever page. One can go on paying there after being told that it failed. */
  isHandedOver: boolean
  /** How often paying it was refused. */
  refusals: number
}

/**
 * By order, until the rider knows that it is paid. Who closes the sheet or the page and taps again pays the same order,
 * also after a look at another package.
 */
const placed = new Map<string, PlacedOrder>()
bus.on('USER_LOGIN_OUT', () => placed.clear())

/** Pays an order in WeChat. The back-end, not WeChat, tells whether that worked, once the rider is back. */
export function usePayment(onSettled: (isPaid: boolean, orderId?: string) => void) {
  const vehicle = useVehicleStore()
  const isShown = ref(false)
  const orderInfo = shallowRef<ServiceOrder>()
  /** The order that was handed to WeChat, until its outcome is known. */
  let waiting: Payment | undefined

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
    placed.set(order.id, { order, wish: JSON.stringify(wish), isHandedOver: false, refusals: 0 })
    return order
  }

  const placeOrder = useAction(async (wish: OrderWish) => {
    if (!canPay()) return
    const last = [...placed.values()].find((other) => other.wish === JSON.stringify(wish))
    // A refusal may pass, but not two. And the rider may have paid or deleted the order elsewhere.
    const isOpen = last && last.refusals < 2 && (await whileHere(isPayable(last.order)))
    // A new order in place of one that was paid without the rider knowing would take the money twice.
    if (last?.isHandedOver && !isOpen && (await whileHere(wasPaid(last.order.id)))) {
      toast(t('service.paidBefore'))
      return notePaid(last.order.id)
    }
    if (last && !isOpen) placed.delete(last.order.id)
    const order = isOpen ? last.order : await whileHere(create(wish))
    open(await whileHere(withPrice(order)))
  })

  function notePaid(orderId: string): void {
    placed.delete(orderId)
    endWaiting(orderId)
    renewVehicle()
    setTimeout(renewVehicle, RELOAD_DELAY_MS)
    onSettled(true, orderId)
  }

  /** If this fails, the vehicle tab asks again when it is shown. */
  function renewVehicle(): void {
    vehicle.getCurrCarInfo().catch(() => {})
  }

  /** By the time of the answer, another order may be waiting. */
  function endWaiting(orderId: string): void {
    if (waiting?.orderId === orderId) waiting = undefined
  }

  const queryPayState = useAction(async () => {
    if (waiting?.step !== 'returned') return
    const asked = waiting
    const isPaid = await isOrderPaid(asked.orderId).catch((reason: unknown) => {
      const isRefused = !isUnanswered(reason)
      // A refusal may pass. If it doesn't, the order can be paid again.
      if (isRefused && asked.wasRefused) endWaiting(asked.orderId)
      asked.wasRefused = isRefused
      throw reason
    })
    endWaiting(asked.orderId)
    if (orderInfo.value?.id === asked.orderId) isShown.value = false
    toast({ text: t(isPaid ? 'app.paySuccess' : 'app.payFail'), icon: isPaid ? 'success' : 'fail' })
    if (isPaid) notePaid(asked.orderId)
    else onSettled(false, asked.orderId)
  })

  /** The back-end may refuse an order that was paid or deleted elsewhere, which the page doesn't show yet. */
  async function noteRefusal(order: ServiceOrder): Promise<void> {
    const known = placed.get(order.id)
    if (known) known.refusals++
    onSettled(false)
    if (!(await isPayable(order)) && orderInfo.value?.id === order.id) isShown.value = false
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
      const known = placed.get(order.id)
      if (known) known.isHandedOver = true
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
