import { expect, it, vi } from 'vitest'
import { getConditions } from './api'

const request = vi.hoisted(() => vi.fn())
vi.mock('@/phone/core/http', async (load) => ({ ...(await load<object>()), request }))

it.each([
  [[], 'fulfilled'],
  [null, 'rejected'],
  [{}, 'rejected'],
])('conditions that come as %j are %s', async (data, status) => {
  request.mockResolvedValue({ data })
  expect(await Promise.allSettled([getConditions('VIN')])).toMatchObject([{ status }])
})
