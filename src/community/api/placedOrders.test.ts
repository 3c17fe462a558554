/*
 * Sends one order request three times through `http` with a stubbed `fetch`: the first answer is
 * cut off, the second makes `placedOrder` look up the order's state, and the third must do without
 * a lookup.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { asText } from '@/kit/data'
import { http } from '@/community/core/http'
import { placedOrder } from './placedOrders'

// Messages come out as their keys, so the table can expect "payment.earlier.paid".
vi.mock('@/kit/text', async (original) => ({ ...(await original<object>()), t: (key: string) => key }))

const ok = (data: object) => Response.json({ code: 200, msg: 'ok', data })
const placeOrder = () =>
  http.change('/create_order', { id: 7 }, 'once').then(placedOrder(({ order_id }) => asText(order_id)))

// Each case sends the same request, so nothing stored by one may reach the next.
beforeEach(() => localStorage.clear())

it.each([
  ['is gone on with while it can be paid', () => ok({ trade_state: 'NOTPAY' }), 'A1'],
  [
    'is not taken for a new one once it is paid',
    () => ok({ trade_state: 'SUCCESS' }),
    'payment.earlier.paid',
  ],
  ['is not gone on with once it is closed', () => ok({ trade_state: 'CLOSED' }), 'payment.earlier.closed'],
  ['is gone on with if nobody can tell', () => new Response('{"code'), 'A1'],
])('an order whose answer was lost %s', async (_, getState, outcome) => {
  let isLost = true
  let lookups = 0
  vi.stubGlobal('fetch', async (url: string) => {
    if (url.includes('query_order')) return (lookups++, getState())
    return isLost ? new Response('{"code') : ok({ order_id: 'A1' })
  })
  await expect(placeOrder()).rejects.toMatchObject({ isUnanswered: true })
  isLost = false
  expect(await placeOrder().catch(({ message }) => message)).toBe(outcome)
  // `lookups` is read after the awaited third try, so 1 counts the second try's lookup alone.
  expect([await placeOrder(), lookups]).toEqual(['A1', 1])
})
