import { expect, it, vi } from 'vitest'
import { BaseUrl } from '@/phone/core/baseUrl'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { createOrder } from './api'

vi.mock('@/phone/core/requestQuietly')

const ORDERS = {
  unpaid: () => [{ id: 'first', orderStatus: '0' }],
  paid: () => [{ id: 'first', orderStatus: 1 }],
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
    return { ...reply, isRepeat: placed.length === 2, data: { id: placed.shift(), orderStatus: 0 } }
  })
  expect((await createOrder({ skuId: '1y', orderSource: 2 })).id).toBe(expected)
})
