/*
 * Moves a vehicle north in small steps and checks when the place follows it, with fake time for
 * the five seconds of rest.
 */
import { effectScope, nextTick, shallowRef } from 'vue'
import { expect, it, vi } from 'vitest'
import { useAddressPlace } from './useAddressPlace'

vi.mock('@/phone/core/routes', () => ({}))

it('follows in steps on the road, and to the exact place once the vehicle stands', async () => {
  vi.useFakeTimers()
  const vehicle = shallowRef({ lng: 120.1, lat: 30.2 })
  const place = effectScope().run(() => useAddressPlace(() => vehicle.value))!
  const rideTo = async (lat: number) => {
    vehicle.value = { lng: 120.1, lat }
    await nextTick()
    return place.value?.lat
  }

  expect(await rideTo(30.2002)).toBe(30.2)
  vi.advanceTimersByTime(3000)
  // 0.0006 degrees of latitude are about 67 m, so the place follows at once; the next 0.0002,
  // about 22 m, have to wait.
  expect(await rideTo(30.2006)).toBe(30.2006)
  expect(await rideTo(30.2008)).toBe(30.2006)
  vi.advanceTimersByTime(5000)
  expect(place.value?.lat).toBe(30.2008)
  vi.useRealTimers()
})
