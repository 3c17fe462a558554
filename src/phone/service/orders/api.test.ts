/*
 * Checks how the order functions learn what became of an order when an answer is a repeat, lacks
 * details or is refused. Both ways of sending are mocked: `requestQuietly` places orders and lists
 * them, `request` runs the status query, while the code that reads the replies is real. The tables
 * of tests pick the content of the list by its key in `ORDERS`.
 */
import { expect, it, vi } from 'vitest'
import { BaseUrl } from '@/phone/core/baseUrl'
import { request } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { createOrder, isOrderPaid, wasPaid, withPrice } from './api'

vi.mock('@/phone/core/requestQuietly')
// Only `request` is replaced, because `./api` needs the real `pageOf` from the same module.
vi.mock('@/phone/core/http', async (original) => ({ ...(await original<object>()), request: vi.fn() }))

const ORDERS = {
  // A status that arrives as the string '0' must still equal the number `UNPAID`.
  unpaid: () => [{ id: 'first', orderStatus: '0' }],
  paid: () => [{ id: 'first', orderStatus: 1, payTime: '2026-12-01 10:00:00' }],
  'paid, without the time': () => [{ id: 'first', orderStatus: 1 }],
  // The tests ask about 'first', and its absence from the list is what marks it as deleted.
  deleted: () => [{ id: 'other', orderStatus: 0 }],
  unknown() {
    throw new Error('offline')
  },
}

it.each([
  ['unpaid', 'first'],
  ['paid', 'second'],
  ['deleted', 'second'],
  ['unknown', 'first'],
] as const)('leads to a payable order when that of an earlier try is %s', async (state, expected) => {
  const placed = ['first', 'second']
  vi.mocked(requestQuietly).mockImplementation(async (_, url) => {
    const reply = { code: 200, message: '' }
    if (url === BaseUrl.orderList) return { ...reply, data: { list: ORDERS[state]() } }
    const data = { id: placed.shift(), orderStatus: 0, orderAmountTotal: 99 }
    // The first call takes 'first' and leaves one id, so it counts as a repeat; the second leaves
    // none. 'second' is thus reached only if the list shows that 'first' can't be paid.
    return { ...reply, isRepeat: placed.length === 1, data }
  })
  expect((await createOrder({ skuId: '1y', orderSource: 2 })).id).toBe(expected)
})

it.each([{ id: 7 }, 7, '7'])(
  'takes the price from the list if an order is placed with the answer %j',
  async (data) => {
    vi.mocked(requestQuietly).mockImplementation(async (_, url) => ({
      code: 200,
      message: '',
      data: url === BaseUrl.orderList ? { list: [{ id: 7, orderStatus: 0, orderAmountTotal: '99' }] } : data,
    }))
    const order = await createOrder({ skuId: '1y', orderSource: 2 })
    expect(await withPrice(order)).toMatchObject({ id: '7', priceStr: '99.00' })
  },
)

it('keeps an order that is placed, though the list fails to tell its price', async () => {
  vi.mocked(requestQuietly).mockImplementation(async (_, url) => {
    if (url === BaseUrl.orderList) throw new Error('offline')
    return { code: 200, message: '', data: { id: 7 } }
  })
  // Without `isRepeat` the list isn't consulted, so its failure can't lose the new id.
  expect(await createOrder({ skuId: '1y', orderSource: 2 })).toMatchObject({ id: '7' })
})

it.each([
  ['paid', true],
  ['paid, without the time', true],
  ['deleted', false],
  ['unpaid', undefined],
  ['unknown', undefined],
] as const)(
  'learns from an order that is %s what became of it if the status query is refused',
  async (state, isPaid) => {
    vi.mocked(request).mockRejectedValue({ code: 500, message: '系统繁忙' })
    vi.mocked(requestQuietly).mockImplementation(async () => ({
      code: 200,
      message: '',
      data: { list: ORDERS[state]() },
    }))
    // Undefined stands for a rejection here. An order that the list calls unpaid passes the
    // refusal on, as the list may be late.
    expect(await isOrderPaid('first').catch(() => undefined)).toBe(isPaid)
  },
)

const SAYS_NO = async () => ({ code: 200, message: '', data: { tradeState: 'NOTPAY' } })
const IS_REFUSED = () => Promise.reject({ code: 500, message: '系统繁忙' })

it.each([
  ['paid', 'says no', SAYS_NO, true],
  ['unpaid', 'says no', SAYS_NO, false],
  ['unpaid', 'is refused, so that nobody can tell', IS_REFUSED, undefined],
] as const)(
  'learns whether an order was paid that the list calls %s, if the status query %s',
  async (state, _, query, isPaid) => {
    vi.mocked(request).mockImplementation(query)
    // For 'paid' the list settles it, although the status query would say no.
    vi.mocked(requestQuietly).mockResolvedValue({ code: 200, message: '', data: { list: ORDERS[state]() } })
    expect(await wasPaid('first').catch(() => undefined)).toBe(isPaid)
  },
)
