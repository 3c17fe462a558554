/*
 * Mounts `useFence` with a fake store of fences and checks what is drawn and what is saved when
 * answers get lost, vehicles change or positions come in the middle of a save. `stored` plays the
 * back-end: `getFence` reads it at each call, so a test changes it to act as another phone. Before
 * each test the red vehicle's fence is loaded.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { confirm } from '@/kit/feedback'
import { usePolling } from '@/kit/pages'
import { getFence, saveFence } from './api'
import type { FenceData } from './model'
import { useFence } from './useFence'

vi.mock('@/kit/pages')
vi.mock('@/kit/feedback')
vi.mock('@/kit/devices', () => ({ getPosition: async () => ({ longitude: 122, latitude: 32 }) }))
vi.mock('@/phone/ui/vehicle/guards')
vi.mock('@/phone/store/useCarInfo', () => ({ useCarInfo: () => ({}) }))
/**
 * Reactive, so that replacing `carBaseInfo` makes another vehicle current while the page stays
 * mounted.
 */
const vehicle = reactive({ carBaseInfo: { carVin: 'red' } })
vi.mock('@/phone/store/vehicle', () => ({ useVehicleStore: () => vehicle }))
vi.mock('./api')

const fenceOf = (areaId: string, centerRadius: number): FenceData => ({
  areaId,
  centerLng: 120,
  centerLat: 30,
  centerRadius,
  state: true,
})
let stored: Record<string, FenceData>
let page: ReturnType<typeof useFence>

beforeEach(async () => {
  vehicle.carBaseInfo = { carVin: 'red' }
  stored = { red: fenceOf('r', 2500), blue: fenceOf('b', 5000) }
  vi.mocked(getFence).mockImplementation(async (carVin) => stored[carVin] ?? null)
  // Switching a fence off asks first, so the answer is yes by default. The reset also clears
  // earlier calls, which the last test relies on.
  vi.mocked(confirm).mockReset().mockResolvedValue(true)
  mount({ setup: () => ((page = useFence()), () => null) })
  await page.fence.reload()
  await nextTick()
})

it('shows whether the fence is on after a lost answer, and keeps the circle that was drawn', async () => {
  // The change is stored and only its answer is lost. `store` reads the fence again even after a
  // failure, and so finds it switched off.
  vi.mocked(saveFence).mockImplementation(async (carVin, changed) => {
    stored[carVin] = changed
    throw { message: 'lost', isUnanswered: true }
  })
  page.circle.moveTo([121, 31])
  await page.changeState()
  await vi.waitFor(() => expect(page.fence.data?.state).toBe(false))
  expect(page.circle.center).toEqual([121, 31])
})

it('draws the fence of the vehicle that becomes current, and nothing before that has come', async () => {
  page.circle.moveTo([121, 31])
  // Changing the vehicle calls `restart`, which forgets that the rider moved the circle. Otherwise
  // the blue fence could not replace it.
  vehicle.carBaseInfo = { carVin: 'blue' }
  await nextTick()
  expect(page.fence.data).toBeUndefined()
  await vi.waitFor(() => expect([page.circle.center, page.circle.radiusKm]).toEqual([[120, 30], 5]))
})

it('switches the fence where another phone has put it since', async () => {
  vi.mocked(saveFence).mockResolvedValue()
  // The page still holds 2500 metres. `changeState` reads the fence again before it saves, so the
  // 800 metres survive and only `state` flips.
  stored.red = fenceOf('r', 800)
  await page.changeState()
  expect(saveFence).toHaveBeenLastCalledWith('red', { ...fenceOf('r', 800), state: false })
})

it('stores a new fence as the rider has drawn it by the time it is sent', async () => {
  stored = {}
  await page.fence.reload()
  vi.mocked(saveFence).mockResolvedValue()
  // Not awaited: with no fence loaded, `save` waits for `getFence`, and the move has to happen
  // during that wait.
  void page.save()
  page.circle.moveTo([121, 31])
  await vi.waitFor(() => expect(saveFence).toHaveBeenCalled())
  expect(saveFence).toHaveBeenLastCalledWith(
    'red',
    expect.objectContaining({ centerLng: 121, centerLat: 31 }),
  )
})

it('stores a new fence where the rider has confirmed it, although the phone finds itself meanwhile', async () => {
  vehicle.carBaseInfo = { carVin: 'green' }
  await vi.waitFor(() => expect(page.fence.data).toBeNull())
  vi.mocked(saveFence).mockResolvedValue()
  // The phone's position, [122, 32], arrives while `save` looks for an existing fence. An
  // untouched circle would jump there; `save` prevents it by first moving the circle to its own
  // centre, which marks it as the rider's.
  vi.mocked(getFence).mockImplementationOnce(async () => {
    await vi.mocked(usePolling).mock.lastCall?.[1]()
    await nextTick()
    return null
  })
  const [centerLng, centerLat] = page.circle.center
  void page.save()
  const confirmed = expect.objectContaining({ centerLng, centerLat })
  await vi.waitFor(() => expect(saveFence).toHaveBeenLastCalledWith('green', confirmed))
})

it('asks nothing while a saved fence is about to close its page', async () => {
  vi.mocked(saveFence).mockResolvedValue()
  // `save` stays busy for another second after storing, and `changeState` returns on that before
  // it reaches its question.
  void page.save()
  await page.changeState()
  expect(confirm).not.toHaveBeenCalled()
})
