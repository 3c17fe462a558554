/*
 * Checks who may place the fence circle: a saved fence, the vehicle, the phone or the rider. Each
 * test changes the refs that `openMap` hands out and waits a tick, since the watchers run only
 * then. What the rider has drawn must win over whatever arrives later.
 */
import { expect, it } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import type { LngLat } from '@/phone/core/geo'
import { type FenceData, mapSetZoom } from './model'
import { useFenceCircle } from './useFenceCircle'

function openMap(saved: FenceData | null | undefined) {
  const fence = shallowRef(saved)
  const [car, user] = [shallowRef<LngLat | undefined>([120, 30]), shallowRef<LngLat>()]
  return { fence, car, user, circle: useFenceCircle({ fence: () => fence.value, car, user }) }
}

it('starts a new fence on the vehicle, moves it to the phone once, and follows neither', async () => {
  const { circle, car, user } = openMap(null)
  car.value = [120.1, 30]
  await nextTick()
  // The vehicle's first place stays although it has moved on. The default radius of 10 km lies
  // above 8.5, hence zoom 10.
  expect(circle.view).toEqual({ center: [120, 30], zoom: 10 })
  // The first position takes the circle over from the vehicle; the second finds it placed by the
  // phone and is ignored.
  for (const lng of [121, 122]) {
    user.value = [lng, 31]
    await nextTick()
  }
  expect(circle.center).toEqual([121, 31])
})

it('stays where the rider put it when the phone’s position comes late, and leaves the rider’s zoom alone', async () => {
  const { circle, user } = openMap(null)
  circle.moveTo([119, 29])
  expect(circle.view).toEqual({ center: [119, 29] })
  user.value = [121, 31]
  await nextTick()
  expect(circle.center).toEqual([119, 29])
})

it('opens on the saved fence, even if the positions come before it', async () => {
  // Undefined means that the fence isn't known yet, so neither position may place the circle. Null
  // would let them.
  const { circle, fence, user } = openMap(undefined)
  user.value = [121, 31]
  await nextTick()
  fence.value = { areaId: 'a1', centerLng: 118, centerLat: 28, centerRadius: 2500, state: true }
  await nextTick()
  expect([circle.radiusKm, circle.view]).toEqual([2.5, { center: [118, 28], zoom: 12 }])
})

it('follows a fence that is changed elsewhere until the rider draws, and else leaves the map alone', async () => {
  const saved: FenceData = { areaId: 'a1', centerLng: 118, centerLat: 28, centerRadius: 2500, state: true }
  const { circle, fence } = openMap(saved)
  const { view } = circle
  fence.value = { ...saved, state: false }
  await nextTick()
  // The same object, not just an equal one: a new view would move the map although only `state`
  // has changed.
  expect(circle.view).toBe(view)
  fence.value = { ...saved, centerRadius: 20_000 }
  await nextTick()
  expect([circle.radiusKm, circle.view.zoom]).toEqual([20, 9])
  // Resizing makes the circle the rider's, so the return to 2500 metres is ignored.
  circle.resize(5)
  fence.value = saved
  await nextTick()
  expect(circle.radiusKm).toBe(5)
})

// Floating-point products of such decimals can miss the whole number slightly, so `radiusMetres`
// rounds.
it.each([
  [16.1, 16_100],
  [32.3, 32_300],
])('measures %s km in whole metres', (kilometres, metres) => {
  const { circle } = openMap(null)
  circle.resize(kilometres)
  expect(circle.radiusMetres).toBe(metres)
})

// The bounds themselves belong to the closer zoom: 1 km gives 14, and 1.1 km gives 13.
it('zooms out at the bounds of the radius', () => {
  const radii = [0.4, 0.5, 1, 1.1, 2, 4.2, 4.3, 8.5, 8.6, 17, 17.1, 35, 35.1, 50]
  expect(radii.map(mapSetZoom)).toEqual([15, 14, 14, 13, 13, 12, 11, 11, 10, 10, 9, 9, 8.5, 8.5])
})
