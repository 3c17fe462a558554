import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { getPosition } from '@/kit/devices'
import { simulation } from '@/kit/devices/simulation'
import { useDealers } from './useDealers'

const page = vi.hoisted(() => ({ show: () => {} }))
vi.mock('@/kit/pages', async (load) => ({
  ...(await load<object>()),
  onReady: (run: () => void) => run(),
  onShow: (run: () => void) => (page.show = run),
}))
vi.mock('@/kit/devices', async (load) => ({ ...(await load<object>()), getPosition: vi.fn() }))
vi.mock('@/phone/ui/forms/regions', () => ({ getRegions: async () => [{ value: '33', text: '浙江省' }] }))
vi.mock('./api', () => ({ preSaleShopList: vi.fn(async () => []) }))

it("finds the rider's province when the page shows again, if the position had no address before", async () => {
  const fix = { latitude: 30.2, longitude: 120.2, accuracy: 12, altitude: 9, speed: 0 }
  const address = { province: '浙江省', city: '杭州市', district: '', street: '' }
  vi.mocked(getPosition)
    .mockResolvedValueOnce(fix)
    .mockResolvedValue({ ...fix, address })
  simulation.permissions.location = 'granted'
  const dealers = effectScope().run(useDealers)!
  await flushPromises()
  for (let shows = 0; shows < 2; shows++) {
    page.show()
    await flushPromises()
  }
  expect(dealers.province).toEqual({ value: '33', text: '浙江省' })
  expect(getPosition).toHaveBeenCalledTimes(2)
})
