import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { getPosition } from '@/kit/devices'
import { simulation } from '@/kit/devices/simulation'
import { useDealers } from './useDealers'

/**
 * `vi.mock` factories run before the module's own constants exist, so the object that they write
 * to has to be hoisted too.
 */
const page = vi.hoisted(() => ({ show: () => {} }))
vi.mock('@/kit/pages', async (load) => ({
  ...(await load<object>()),
  onReady: (run: () => void) => run(),
  onShow: (run: () => void) => (page.show = run),
}))
vi.mock('@/kit/devices', async (load) => ({ ...(await load<object>()), getPosition: vi.fn() }))
vi.mock('@/phone/ui/forms/regions', () => ({ getRegions: async () => [{ value: '33', text: '浙江省' }] }))
vi.mock('./api', () => ({ preSaleShopList: vi.fn(async () => []) }))

it('looks for the rider again after they have allowed it, but not each time the page shows', async () => {
  vi.mocked(getPosition).mockRejectedValue({ code: 3, message: '暂时无法获取位置' })
  effectScope().run(useDealers)
  for (const permission of ['denied', 'granted', 'granted'] as const) {
    simulation.permissions.location = permission
    page.show()
    await flushPromises()
  }
  // One call comes from the load at `onReady`, one from the change from denied to granted. The
  // third show adds none, although the position still fails.
  expect(getPosition).toHaveBeenCalledTimes(2)
})
