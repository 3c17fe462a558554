import { beforeEach, expect, it, vi } from 'vitest'
import { http } from '@/community/core/http'
import { replace } from '@/community/core/routes'
import { OrderStatus } from '../model'
import { BOXES } from './games'
import { useClaim } from './useClaim'

vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  useUntilVisible: () => () => Promise.resolve(),
}))
vi.mock('@/community/core/routes')
vi.mock('@/community/cashier', () => ({}))

beforeEach(() => void vi.mocked(replace).mockReset())

it.each([
  ['has counted', OrderStatus.toShip, true],
  ['has not counted', OrderStatus.toClaim, false],
])('after a failed claim that %s', async (_, order_status, showsOrder) => {
  const data = { code: 200, msg: 'ok', data: { order_status } }
  vi.spyOn(http, 'post').mockResolvedValue({ statusCode: 200, data, header: {}, config: { url: '' } })

  const [outcome] = await Promise.allSettled([useClaim(BOXES, 'X1')(() => Promise.reject(new Error('lost')))])

  expect(outcome.status).toBe(showsOrder ? 'fulfilled' : 'rejected')
  expect(replace).toHaveBeenCalledTimes(Number(showsOrder))
})
