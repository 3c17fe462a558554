/*
 * Runs `useShopList` in a bare effect scope, with page hooks, position, regions and shop query
 * mocked, and checks which city it settles on. The queued answers of `getPosition` are used up in
 * call order, so the tests depend on how often the code looks for the position.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { getPosition, type Position } from '@/kit/devices'
import { simulation } from '@/kit/devices/simulation'
import { toast } from '@/kit/feedback'
import { queryShopList } from './api'
import { useShopList } from './useShopList'

/**
 * Hoisted because `vi.mock` factories run before the module's body. It keeps the latest `onShow`
 * callback, so that a test can show the page when it likes.
 */
const page = vi.hoisted(() => ({ show: () => {} }))
vi.mock('@/kit/pages', async (load) => ({
  ...(await load<object>()),
  // Runs at once, so creating the list already starts the first load.
  onLoad: (run: () => void) => run(),
  onShow: (run: () => void) => (page.show = run),
}))
vi.mock('@/kit/feedback')
vi.mock('@/kit/devices', async (load) => ({ ...(await load<object>()), getPosition: vi.fn() }))
vi.mock('@/phone/ui/forms/regions', async (load) => ({
  ...(await load<object>()),
  getRegions: async () => [
    { value: '11', text: '北京市', children: [{ value: '1101', text: '北京城区' }] },
    { value: '33', text: '浙江省', children: [{ value: '3301', text: '杭州市' }] },
  ],
}))
vi.mock('./api', () => ({ queryShopList: vi.fn(async () => []) }))

const inHangzhou: Position = {
  latitude: 30.2,
  longitude: 120.2,
  accuracy: 12,
  altitude: 9,
  speed: 0,
  address: { province: '浙江省', city: '杭州市', district: '', street: '' },
}

it('names the city whose shops it lists, although an earlier search for the position ends later', async () => {
  // Lets the test reject the first search after the second one has been answered.
  let fail = (_: unknown): void => {}
  vi.mocked(getPosition)
    .mockReturnValueOnce(new Promise((_, reject) => (fail = reject)))
    .mockResolvedValueOnce(inHangzhou)
    .mockRejectedValueOnce({ code: 3, message: '暂时无法获取位置' })
  const shops = effectScope().run(useShopList)!
  shops.selectCurrentCity()
  await flushPromises()
  fail({ code: 3, message: '暂时无法获取位置' })
  await flushPromises()
  expect(shops.cityPath.at(-1)?.text).toBe('杭州市')
  expect(vi.mocked(queryShopList).mock.lastCall?.[0].cityId).toBe('3301')
  // The overtaken search fails silently, although the rider has asked for the position by then.
  expect(toast).not.toHaveBeenCalled()

  shops.selectCurrentCity()
  await flushPromises()
  expect(shops.cityPath.at(-1)?.text).toBe('北京城区')
  expect(toast).toHaveBeenCalledWith('暂时无法获取位置')
})

it("finds the rider's city once the permission and the network are back", async () => {
  vi.mocked(getPosition)
    .mockClear()
    .mockRejectedValueOnce({ code: 1, message: '未获得定位权限' })
    .mockResolvedValueOnce({ ...inHangzhou, address: undefined })
    .mockResolvedValueOnce(inHangzhou)
  const shops = effectScope().run(useShopList)!
  await flushPromises()
  page.show()
  await flushPromises()
  // Without the permission, showing the page starts no second search.
  expect(getPosition).toHaveBeenCalledTimes(1)

  simulation.permissions.location = 'granted'
  page.show()
  await flushPromises()
  // This position came without an address, so the default city stays and the next load of page 1
  // searches again.
  expect(shops.cityPath.at(-1)?.text).toBe('北京城区')
  await shops.list.refresh()
  expect(shops.cityPath.at(-1)?.text).toBe('杭州市')
})
