/*
 * Plays a rider's taps and trips to WeChat against `usePayment`, with the API, the devices and the
 * page hooks mocked. Calling the captured hide and show callbacks stands for leaving and coming
 * back, which is what triggers the status query. Results are read from `onSettled`, `isShown` and
 * the calls that were made. The placed orders outlive a page, so each test starts with a logout, a
 * new page and the order 'first' on its sheet.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { bus } from '@/kit/bus'
import { delay } from '@/kit/delay'
import { isAppInstalled, requestPayment } from '@/kit/devices'
import { Cancelled } from '@/kit/failure'
import { whileHere } from '@/kit/pages'
import { createOrder, isOrderPaid, isPayable, preparePayment, wasPaid, withPrice } from './api'
import { readOrder } from './model'
import { usePayment } from './usePayment'

/**
 * Holds the callbacks of the page opened last; each call of `usePayment` replaces those of the one
 * before.
 */
const hooks = vi.hoisted(() => ({ show: () => {}, hide: () => {} }))
vi.mock('@/kit/pages', () => ({
  onShow: (run: () => void) => (hooks.show = run),
  onHide: (run: () => void) => (hooks.hide = run),
  whileHere: vi.fn(),
}))
vi.mock('@/kit/feedback')
vi.mock('@/kit/devices', () => ({
  isAppInstalled: vi.fn(),
  requestPayment: vi.fn(),
  supports: { apps: true },
}))
// `getCurrCarInfo` must return a promise, since `catch` is chained to its result after a payment.
vi.mock('@/phone/store/vehicle', () => ({ useVehicleStore: () => ({ getCurrCarInfo: async () => {} }) }))
vi.mock('./api', () => ({
  createOrder: vi.fn(),
  isOrderPaid: vi.fn(),
  isPayable: vi.fn(),
  preparePayment: vi.fn(),
  wasPaid: vi.fn(),
  withPrice: vi.fn(),
}))

const onSettled = vi.fn()
let payment: ReturnType<typeof usePayment>

function openPage(): void {
  // Stands for a new visit: nothing is waiting and the sheet is closed, but the placed orders are
  // still known.
  effectScope().run(() => (payment = usePayment(onSettled)))
}

async function leaveAndReturn(): Promise<void> {
  hooks.hide()
  hooks.show()
  // The show callback doesn't return the promise of its status query, so the mocked answers are
  // flushed here.
  await flushPromises()
}

beforeEach(() => {
  // This also drops the mocked answers, so the defaults have to be set after it.
  vi.resetAllMocks()
  vi.mocked(isAppInstalled).mockReturnValue(true)
  vi.mocked(requestPayment).mockResolvedValue()
  vi.mocked(isPayable).mockResolvedValue(true)
  vi.mocked(preparePayment).mockResolvedValue({})
  vi.mocked(withPrice).mockImplementation(async (order) => order)
  vi.mocked(whileHere).mockImplementation((request) => request)
  // Clears the placed orders. Otherwise an equal wish would find the order of an earlier test.
  bus.emit('USER_LOGIN_OUT', undefined)
  openPage()
  payment.open(readOrder({ id: 'first' }))
})

it.each([true, false])('asks once on return whether the order is paid: %s', async (isPaid) => {
  vi.mocked(isOrderPaid).mockResolvedValue(isPaid)
  await leaveAndReturn()
  await payment.toPay()
  // A show without a hide leaves the step at 'started', which doesn't ask yet.
  hooks.show()
  expect(isOrderPaid).not.toHaveBeenCalled()

  await leaveAndReturn()
  // The first return has ended the waiting, so this one finds nothing to ask about.
  await leaveAndReturn()
  expect(onSettled.mock.calls).toEqual([[isPaid, 'first']])
})

it('asks again for the same order after a lost status query', async () => {
  vi.mocked(isOrderPaid).mockRejectedValueOnce({ code: 300, isUnanswered: true }).mockResolvedValue(true)
  await payment.toPay()
  await leaveAndReturn()
  expect(onSettled).not.toHaveBeenCalled()

  // This changes only the sheet. The order waiting for its outcome is still 'first', so the next
  // query is about that one.
  payment.open(readOrder({ id: 'second' }))
  await leaveAndReturn()
  expect(vi.mocked(isOrderPaid).mock.calls).toEqual([['first'], ['first']])
})

it('lets the rider pay again if the status query is refused for good', async () => {
  vi.mocked(isOrderPaid).mockRejectedValue({ code: 300, message: '查询失败' })
  await payment.toPay()
  await leaveAndReturn()
  // The return brought the first refusal. This tap asks again instead of paying, and the second
  // refusal ends the waiting, so only the tap after it prepares another payment.
  await payment.toPay()
  expect(preparePayment).toHaveBeenCalledOnce()
  await payment.toPay()
  expect(preparePayment).toHaveBeenCalledTimes(2)
})

it.each([
  ['stays for another try', true],
  ['is closed if the order was deleted or paid elsewhere', false],
])('after a refused payment, the sheet %s', async (_, canBePaid) => {
  vi.mocked(preparePayment).mockRejectedValue({ code: 300, message: '系统繁忙' })
  vi.mocked(isPayable).mockResolvedValue(canBePaid)
  await payment.toPay()
  // The page is told of the refusal in both cases; only the answer of `isPayable` decides about
  // the sheet.
  expect([payment.isShown, onSettled.mock.calls.length]).toEqual([canBePaid, 1])
})

it('ignores a second tap while WeChat is coming up', async () => {
  await payment.toPay()
  // Hiding sets the step to 'away', in which `toPay` returns at once.
  hooks.hide()
  await payment.toPay()
  expect(preparePayment).toHaveBeenCalledOnce()
  expect(isOrderPaid).not.toHaveBeenCalled()
})

it('never hands WeChat an order other than the one on the sheet', async () => {
  // Not awaited, so that the sheet changes to 'second' while the payment of 'first' is being
  // prepared. The ids then differ, and `toPay` stops before `requestPayment`.
  const paying = payment.toPay()
  payment.open(readOrder({ id: 'second' }))
  await paying
  expect(preparePayment).toHaveBeenCalledOnce()
  expect(requestPayment).not.toHaveBeenCalled()
})

it('keeps asking about an order that is being paid when the answer about the last one comes late', async () => {
  // The answer about 'first' takes 100 ms, during which 'second' is opened and handed over.
  vi.mocked(isOrderPaid).mockImplementationOnce(() => delay(100).then(() => false))
  await payment.toPay()
  await leaveAndReturn()
  payment.open(readOrder({ id: 'second' }))
  await payment.toPay()
  hooks.hide()
  await vi.waitFor(() => expect(onSettled).toHaveBeenCalledOnce())
  // The late answer settles 'first' alone: ending the waiting and closing the sheet both depend on
  // the order's id.
  expect(payment.isShown).toBe(true)

  vi.mocked(isOrderPaid).mockResolvedValue(true)
  hooks.show()
  await vi.waitFor(() => expect(onSettled).toHaveBeenLastCalledWith(true, 'second'))
  expect(isOrderPaid).toHaveBeenLastCalledWith('second')
  expect(payment.isShown).toBe(false)
})

it('has the page look again after a refusal, and lets the rider retry after a lost answer', async () => {
  vi.mocked(preparePayment).mockRejectedValueOnce({ code: 300, isUnanswered: true })
  await payment.toPay()
  expect(onSettled).not.toHaveBeenCalled()
  vi.mocked(preparePayment).mockRejectedValueOnce({ code: 300, message: '该订单无需支付' })
  await payment.toPay()
  expect(onSettled).toHaveBeenCalledOnce()
  // The sheet stays open after the refusal because `isPayable` answers true by default.
  expect(payment.isShown).toBe(true)
  vi.mocked(createOrder).mockRejectedValueOnce({ code: 300, message: '商品不存在' })
  await payment.placeOrder({ skuId: '1y', orderSource: 2 })
  expect(onSettled).toHaveBeenCalledTimes(2)
})

it('sends nothing without WeChat', async () => {
  vi.mocked(isAppInstalled).mockReturnValue(false)
  await payment.toPay()
  await payment.placeOrder({ skuId: '1y', orderSource: 2 })
  expect(preparePayment).not.toHaveBeenCalled()
  expect(createOrder).not.toHaveBeenCalled()
})

it('places one order for one wish, however often it is tapped', async () => {
  vi.mocked(createOrder).mockImplementation(async ({ skuId }) => readOrder({ id: skuId }))
  const wish = { skuId: '1y', orderSource: 2 }
  await Promise.all([payment.placeOrder(wish), payment.placeOrder(wish)])
  await payment.placeOrder(wish)
  await payment.placeOrder({ ...wish, skuId: '2y' })
  await payment.placeOrder(wish)
  // Orders are found by the JSON of their wish, so the last tap on '1y' gets its first order back,
  // although '2y' was placed in between.
  expect(vi.mocked(createOrder).mock.calls.map(([{ skuId }]) => skuId)).toEqual(['1y', '2y'])
})

it('asks for no payment while the price is unknown, and then for that of the same order', async () => {
  const wish = { skuId: '1y', orderSource: 2 }
  // The setup has opened the sheet. It is closed here to show whether `placeOrder` opens it.
  payment.isShown = false
  vi.mocked(createOrder).mockResolvedValue(readOrder({ id: 'new' }))
  // The price is asked for after the order has been stored, so the second tap reuses that order
  // and only repeats this step.
  vi.mocked(withPrice).mockRejectedValueOnce({ code: 300, message: '系统繁忙' })
  await payment.placeOrder(wish)
  expect(payment.isShown).toBe(false)

  await payment.placeOrder(wish)
  expect([payment.isShown, vi.mocked(createOrder).mock.calls.length]).toEqual([true, 1])
})

it.each([
  ['keeps its order when paying it is refused once', 1, true, 1],
  ['gets a new order when paying is refused for good', 2, true, 2],
  ['gets a new order once the first was paid or deleted elsewhere', 0, false, 2],
])('a wish %s', async (_, refusals, canBePaid, orders) => {
  const wish = { skuId: '1y', orderSource: 2 }
  vi.mocked(createOrder).mockResolvedValue(readOrder({ id: 'new' }))
  vi.mocked(preparePayment).mockRejectedValue({ code: 300, message: '系统繁忙' })
  await payment.placeOrder(wish)
  // Each refusal adds one to `refusals`. With 1 the order is kept if it is payable; with 2 it is
  // given up without asking `isPayable`.
  for (let count = 0; count < refusals; count++) await payment.toPay()
  vi.mocked(isPayable).mockResolvedValue(canBePaid)
  await payment.placeOrder(wish)
  expect(createOrder).toHaveBeenCalledTimes(orders)
})

async function payInVain(): Promise<void> {
  vi.mocked(preparePayment).mockRejectedValue({ code: 300, message: '该订单无需支付' })
  // The closed sheet still holds its order, so `toPay` can be refused twice, which makes
  // `placeOrder` give that order up.
  await payment.toPay()
  await payment.toPay()
}

it.each([
  ['in WeChat after all', () => Promise.resolve(false), () => {}],
  ['and so can’t be paid again', () => Promise.resolve(false), payInVain],
  ['on an earlier visit, without an answer', () => Promise.reject({ isUnanswered: true }), openPage],
])('tells of an order that was paid %s, before the next one is placed', async (_, answer, turn) => {
  const wish = { skuId: '1y', orderSource: 2 }
  vi.mocked(createOrder).mockResolvedValue(readOrder({ id: 'new' }))
  // The first status query either says no or stays unanswered, so the order remains stored as
  // handed over, even when a new page is opened.
  vi.mocked(isOrderPaid).mockImplementationOnce(answer)
  vi.mocked(wasPaid).mockResolvedValue(true)
  await payment.placeOrder(wish)
  await payment.toPay()
  await leaveAndReturn()
  await turn()
  // An order that was handed over and is no longer payable makes `placeOrder` ask `wasPaid` first.
  // The answer true reports the payment and forgets the order, so this tap places nothing and only
  // the next one creates a second order.
  vi.mocked(isPayable).mockResolvedValue(false)

  await payment.placeOrder(wish)
  expect(onSettled).toHaveBeenLastCalledWith(true, 'new')
  expect([payment.isShown, vi.mocked(createOrder).mock.calls.length]).toEqual([false, 1])
  await payment.placeOrder(wish)
  expect(createOrder).toHaveBeenCalledTimes(2)
})

it('keeps the order of a rider who turned to another page before it was placed for the next visit', async () => {
  const wish = { skuId: '1y', orderSource: 2 }
  payment.isShown = false
  vi.mocked(createOrder).mockResolvedValue(readOrder({ id: 'new' }))
  // Waits for the request before it cancels, so `create` has stored the order although
  // `placeOrder` never gets to open it.
  vi.mocked(whileHere).mockImplementationOnce(async (request) => {
    await request
    throw new Cancelled()
  })
  await payment.placeOrder(wish)
  expect(payment.isShown).toBe(false)

  openPage()
  await payment.placeOrder(wish)
  // The new page finds the stored order by its wish and opens it without another `createOrder`.
  expect([payment.isShown, vi.mocked(createOrder).mock.calls.length]).toEqual([true, 1])
})
