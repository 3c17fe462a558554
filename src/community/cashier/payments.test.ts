/*
 * Checks that a purchase with points is ordered and charged once, however its answers get lost or
 * its tries overlap. The real `buyWithPoints` and `unsettledOrder` run against scripted answers
 * from `queryOrder`, `createOrder` and `pay`. One group of tests repeats a purchase after a
 * failure. The other starts a second or third try while the first is still under way, on fake
 * timers. The number of calls to `createOrder` is what shows whether anything was bought twice.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { delay } from '@/kit/delay'
import { type Failure, failureText } from '@/kit/failure'
import { webStorage } from '@/kit/storage'
import { type OrderState, queryOrder } from '@/community/api/placedOrders'
import { buyWithPoints, unsettledOrder } from './payments'
import './texts'

vi.mock('@/community/api/placedOrders')
vi.mock('@/community/ui/viewer', () => ({ viewerId: () => '7' }))

/**
 * `isUnanswered` is what keeps an order in doubt: after `lost` it stays remembered for the next
 * try, while after `refused` it is forgotten.
 */
const lost: Failure = { code: 0, message: '网络繁忙', isUnanswered: true }
const refused: Failure = { code: 400, message: '积分不足' }

/** Answers one call after the other. */
function replies<Reply extends string>(outcomes: (Reply | Failure)[]) {
  // One iterator serves every call, so the outcomes are used up in the order of the calls, across
  // all tries of a test.
  const left = outcomes.values()
  return async (): Promise<Reply> => {
    // Once the list has run out, each further call fails as `lost`.
    const { value: outcome = lost } = left.next()
    if (typeof outcome === 'object') throw outcome
    return outcome
  }
}

// Several cases buy under the same name, so an order left in doubt by one would be looked up by
// the next.
beforeEach(() => localStorage.clear())
afterEach(() => vi.useRealTimers())

// The columns are what `pay` answers, what `queryOrder` answers, what each try tells the member,
// and how many orders are created. In "it proves unpaid", the first try loses its payment's answer
// and then the query's, so the order is remembered. The second try learns that it is unpaid and
// orders again, which makes two orders.
it.each<[string, (string | Failure)[], (OrderState | Failure)[], string[], number]>([
  ['the answer is lost, but the order is paid', [lost], ['paid'], ['支付成功'], 1],
  ['it is refused, and then affordable', [refused, 'ok'], ['unpaid'], ['积分不足', 'ok'], 2],
  [
    'it was paid, though at first nobody could tell',
    [lost],
    [lost, 'paid'],
    ['网络繁忙', '上次的支付已成功，未重复扣除'],
    1,
  ],
  ['it proves unpaid', [lost, 'ok'], [lost, 'unpaid'], ['网络繁忙', 'ok'], 2],
  ['the back-end no longer knows the order', [lost, 'ok'], [lost, refused], ['网络繁忙', 'ok'], 2],
  ['still nobody can tell', [lost], [lost, lost], ['网络繁忙', '网络繁忙'], 1],
])('pays with points once when %s', async (_, payments, queries, told, orderCount) => {
  vi.mocked(queryOrder).mockImplementation(replies(queries))
  const [createOrder, pay] = [vi.fn().mockResolvedValue('A1'), replies(payments)]

  const heard: string[] = []
  for (let attempt = 0; attempt < told.length; attempt++) {
    const buying = buyWithPoints({ name: 'board:7', createOrder, pay })
    heard.push(await buying.then(({ info }) => info, failureText))
    // As "Clear cache" does, which a member may try after a failure.
    webStorage.clear()
  }
  expect(heard).toEqual(told)
  expect(createOrder).toHaveBeenCalledTimes(orderCount)
})

// The numbers are the seconds at which the second try starts and how long its `check` takes.
// Ordering runs from 0 to 5 s and paying from 5 to 10 s, so 2 falls into the first and 7 into the
// second.
it.each([
  ['its order', 2, 'unpaid', 5],
  ['its order, and the check outlasts both', 2, 'unpaid', 20],
  ['its payment', 7, 'unpaid', 5],
  ['only the answer', 7, 'paid', 5],
] as const)(
  'takes points once when it is confirmed again while %s is on its way',
  async (_, at, state, check) => {
    vi.useFakeTimers()
    vi.mocked(queryOrder).mockImplementation(() => delay(2000).then(() => state))
    const createOrder = vi.fn(() => delay(5000).then(() => 'A1'))
    const pay = vi.fn(() => delay(5000).then(() => 'ok'))
    const purchase = { name: 'goods:1', createOrder, pay }

    void buyWithPoints(purchase)
    await vi.advanceTimersByTimeAsync(at * 1000)
    const second = buyWithPoints({ ...purchase, check: () => delay(check * 1000) })
    await vi.runAllTimersAsync()
    // The result is that of the first try, so `check` isn't even reached and the member is told
    // that nothing was charged again.
    expect(await second).toEqual({ orderId: 'A1', info: '上次的支付已成功，未重复扣除' })
    expect([createOrder.mock.calls.length, pay.mock.calls.length]).toEqual([1, 1])
  },
)

it('takes points once when it is confirmed again before the answers about its payment get lost', async () => {
  vi.useFakeTimers()
  // At 2 s no order is remembered yet, so the second try asks nothing and waits for the first.
  // That one uses up `lost` at 5 s, for its own check. The second then asks again and gets "paid".
  vi.mocked(queryOrder).mockImplementation(replies([lost, 'paid']))
  const createOrder = vi.fn(() => delay(5000).then(() => 'A1'))
  const purchase = { name: 'goods:2', createOrder, pay: replies([lost, 'ok']) }

  const tries = Promise.allSettled([buyWithPoints(purchase), delay(2000).then(() => buyWithPoints(purchase))])
  await vi.runAllTimersAsync()
  expect(await tries).toMatchObject([{ reason: lost }, { value: { orderId: 'A1' } }])
  expect(createOrder).toHaveBeenCalledOnce()
})

// With tries at 0, 2 and 7 s, the payment's answer gets lost at 10 s. In the first row, the
// queries come from the third try at 7 s, from the first after its loss, and then from the second
// and third in turn. As all find the order unpaid or unknown, the third orders anew. In the second
// row, the third try hears "paid" at once and ends before the others.
it.each<[string, (OrderState | Failure)[], string, number]>([
  ['gets lost', ['unpaid', lost, 'unpaid', 'unpaid'], 'ok', 2],
  ['only the last one learns of', ['paid', lost], '上次的支付已成功，未重复扣除', 1],
])(
  'takes points once when it is confirmed twice more during a payment that %s',
  async (_, queries, told, orderCount) => {
    vi.useFakeTimers()
    vi.mocked(queryOrder).mockImplementation(replies(queries))
    const createOrder = vi.fn(() => delay(5000).then(() => 'A1'))
    const payments = replies([lost, 'ok'])
    const purchase = { name: 'goods:3', createOrder, pay: () => delay(5000).then(payments) }

    const tries = [0, 2000, 7000].map(async (wait) => {
      await delay(wait)
      return buyWithPoints(purchase).then(({ info }) => info, failureText)
    })
    await vi.runAllTimersAsync()
    // The second try finds a later one in its place, or that one already finished, so it is
    // cancelled instead of ordering.
    expect(await Promise.all(tries)).toEqual(['网络繁忙', '', told])
    expect(createOrder).toHaveBeenCalledTimes(orderCount)
  },
)

it('keeps an order in doubt when the one before it proves to be cancelled', async () => {
  vi.mocked(queryOrder).mockResolvedValue('paid')
  const { remember, forget, findPaid } = unsettledOrder('box:71')
  // There is room for one order per name, so the second replaces the first, and forgetting the
  // first must leave it alone.
  remember('first')
  remember('second')
  forget('first')
  expect(await findPaid()).toMatchObject({ orderId: 'second' })
})
