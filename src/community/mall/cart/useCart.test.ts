/*
 * Runs the cart against a mocked back-end whose answers are late, refused or lost. Each test loads
 * the same three lines through `loadCart`, changes quantities or removes lines, and compares what
 * the cart shows with what it sent. Most of the cases turn on timing: what happens to a tap, a
 * tick or a removal while another request is still under way.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { confirm } from '@/kit/feedback'
import { changeCartNum, getCartList, removeCart } from '@/community/api/mallOrders'
import { readCartItem } from '@/community/api/records/order'
import { isResolve } from '@/community/core/launched'
import { openCheckout } from '../links'
import { useCart } from './useCart'

/**
 * Shared with the mock below so that a test can hold the page hidden. After a reset it returns
 * undefined, which `await` passes straight through, as if the page were visible.
 */
const untilVisible = vi.hoisted(() => vi.fn())

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  useUntilVisible: () => untilVisible,
}))
vi.mock('@/community/api/mallOrders')
vi.mock('@/community/ui/viewer', () => ({ isMember: () => true }))
vi.mock('../links')

// Resetting also drops answers that a test has set, which clearing the calls would leave for the
// next one.
beforeEach(() => void vi.resetAllMocks())

async function loadCart() {
  // Lets `onLaunched` resolve; the cart asks for its list only after that.
  isResolve()
  // One line is well in stock, one holds 5 with only 3 left, and one is sold out.
  vi.mocked(getCartList).mockResolvedValue(
    [
      { id: 'socks', truePrice: '19.90', cart_num: 3, trueStock: 50 },
      { id: 'screen', truePrice: '0.10', cart_num: 5, trueStock: 3 },
      { id: 'lamp', truePrice: '69.00', cart_num: 1, trueStock: 0 },
    ].map(readCartItem),
  )
  const cart = useCart()
  await cart.stored.reload()
  return cart
}

it('orders what is in stock, in the quantity that it shows', async () => {
  const { total, createOrder } = await loadCart()
  // 3 × 19.90 plus 3 × 0.10, since the screen counts with the 3 in stock. The lamp is sold out and
  // can't be ticked.
  expect(total.value).toBe('60.00')

  await createOrder()
  // Only the screen shows another quantity than the back-end holds, 3 instead of 5, so only that
  // one is saved before the checkout.
  expect(changeCartNum).toHaveBeenCalledExactlyOnceWith('screen', 3)
  expect(openCheckout).toHaveBeenCalledExactlyOnceWith({ cartIds: 'socks,screen' })
})

it('ends quick taps with the last quantity before it checks out', async () => {
  const { selection, numberChange, createOrder } = await loadCart()
  // Unticks the screen, whose reduced quantity would otherwise be saved too.
  selection.toggle(['screen'])
  for (const count of [4, 5, 6]) numberChange('socks', count)

  await createOrder()
  // The 4 is sent at once. While it is under way the 6 replaces the 5 as the waiting quantity, so
  // the 5 is never sent.
  expect(vi.mocked(changeCartNum).mock.calls.map(([, count]) => count)).toEqual([4, 6])
  expect(openCheckout).toHaveBeenCalledExactlyOnceWith({ cartIds: 'socks' })
})

it('checks out when the member returns, if the quantities were saved in the background', async () => {
  const { createOrder } = await loadCart()
  let show = (): void => {}
  untilVisible.mockReturnValue(new Promise<void>((resolve) => (show = resolve)))

  const isOrdered = createOrder()
  // By now the screen's quantity has been saved and the order waits only for the page to be
  // visible.
  await vi.waitFor(() => expect(untilVisible).toHaveBeenCalled())
  expect(openCheckout).not.toHaveBeenCalled()
  show()
  await isOrdered
  expect(openCheckout).toHaveBeenCalledOnce()
})

it('opens no checkout for lines that were all unticked while a quantity was being saved', async () => {
  const { selection, numberChange, createOrder } = await loadCart()
  numberChange('socks', 4)
  const isOrdered = createOrder()
  // The save of the 4 is still under way, so the order reads the ticks again after it and finds
  // none.
  selection.toggle([...selection.ids])
  await isOrdered
  expect(changeCartNum).toHaveBeenCalledWith('socks', 4)
  expect(openCheckout).not.toHaveBeenCalled()
})

it('takes a refused quantity back and stays', async () => {
  const { lines, numberChange, createOrder } = await loadCart()
  vi.mocked(changeCartNum).mockRejectedValueOnce({ code: 400, message: '库存不足' })
  numberChange('socks', 9)

  await createOrder()
  // The refused 9 no longer covers the stored 3, and the failed save ends the order before the
  // checkout.
  expect(lines.value[0]?.cart_num).toBe(3)
  expect(openCheckout).not.toHaveBeenCalled()
})

it('shows what the cart holds after a lost response', async () => {
  const { lines, numberChange } = await loadCart()
  vi.mocked(changeCartNum).mockRejectedValueOnce({ code: 0, message: 'timeout' })
  // The back-end took the 9 although its response was lost. The reload after the saves brings it
  // in.
  vi.mocked(getCartList).mockResolvedValue([
    readCartItem({ id: 'socks', truePrice: '19.90', cart_num: 9, trueStock: 50 }),
  ])
  numberChange('socks', 9)

  await vi.waitFor(() => expect(lines.value.map(({ cart_num }) => cart_num)).toEqual([9]))
})

it('saves the quantity that is tapped while an earlier one is refused', async () => {
  const { lines, numberChange } = await loadCart()
  vi.mocked(changeCartNum).mockRejectedValueOnce({ code: 400, message: '库存不足' })
  numberChange('socks', 9)
  // The refusal of the 9 must not discard the 4, which has replaced it as the waiting quantity and
  // is sent next.
  numberChange('socks', 4)

  await vi.waitFor(() => expect(changeCartNum).toHaveBeenLastCalledWith('socks', 4))
  expect(lines.value[0]?.cart_num).toBe(4)
})

it('saves no quantity of a line that is being removed', async () => {
  const { numberChange, deleteCartItem } = await loadCart()
  vi.mocked(confirm).mockResolvedValue(true)
  let answer = (): void => {}
  // Holds the answer to the 4 back, so that the 5 is still waiting when the line is removed.
  vi.mocked(changeCartNum).mockReturnValueOnce(new Promise((resolve) => (answer = () => resolve(''))))
  numberChange('socks', 4)
  numberChange('socks', 5)

  await deleteCartItem('socks')
  answer()
  // The second list request is the reload that follows the last save, so a 5 that was still
  // waiting would have been sent by then.
  await vi.waitFor(() => expect(getCartList).toHaveBeenCalledTimes(2))
  expect(changeCartNum).toHaveBeenCalledExactlyOnceWith('socks', 4)
})

it('removes a line while the answer about another one is late', async () => {
  vi.mocked(confirm).mockResolvedValue(true)
  // The first removal never settles. The lamp's is an action on another row and must not wait for
  // it.
  vi.mocked(removeCart).mockReturnValueOnce(new Promise(() => {}))
  const { lines, deleteCartItem } = await loadCart()
  void deleteCartItem('socks')
  await deleteCartItem('lamp')
  expect(lines.value.map(({ id }) => id)).toEqual(['socks', 'screen'])
})

it('removes a line whose removal had no answer', async () => {
  const { lines, deleteCartItem } = await loadCart()
  vi.mocked(confirm).mockResolvedValue(true)
  vi.mocked(removeCart).mockRejectedValueOnce({ code: 0, message: 'timeout', isUnanswered: true })
  // The check after the lost answer finds no socks in the cart, so the removal counts as done.
  // Only that line leaves the page; the empty list of the check isn't shown.
  vi.mocked(getCartList).mockResolvedValue([])

  await deleteCartItem('socks')
  expect(lines.value.map(({ id }) => id)).toEqual(['screen', 'lamp'])
})
