/*
 * Runs positions against the simulated phone on a fake clock, so that waits of seconds pass at
 * once. Before each test the phone is reset and the location permission granted, and afterwards
 * the real clock returns. The tests follow a watch from start to stop, then single requests with
 * their coordinate system, timeout and address lookup.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getPosition, provideAddresses, watchPosition } from './position'
import { resetPhone, simulation } from './simulation'

beforeEach(() => {
  vi.useFakeTimers()
  resetPhone()
  simulation.permissions.location = 'granted'
})
afterEach(() => vi.useRealTimers())

it('watches a rider who moves, until it is ended', async () => {
  const seen: number[] = []
  const stop = watchPosition({}, ({ latitude }) => seen.push(latitude))
  // Fixes start at 200, 1200, 2200 and 3200 ms, so 3500 ms holds exactly four.
  await vi.advanceTimersByTimeAsync(3500)
  expect(new Set(seen).size).toBe(4)
  seen.forEach((latitude) => expect(latitude).toBeCloseTo(30.208, 2))

  stop()
  await vi.advanceTimersByTimeAsync(3000)
  expect(seen).toHaveLength(4)
})

it('never starts a watch that was ended while the permission was asked for', async () => {
  const listener = vi.fn()
  // The returned function is called at once, before the promise of the permission check can
  // continue.
  watchPosition({}, listener)()
  await vi.advanceTimersByTimeAsync(3000)
  expect(listener).not.toHaveBeenCalled()
})

it("answers in the satellites' own system on demand, and gives up in time", async () => {
  simulation.position.movement = 'still'
  const both = Promise.all([getPosition(), getPosition({ type: 'wgs84' })])
  await vi.advanceTimersByTimeAsync(1000)
  const [map, satellite] = await both
  expect(map).toMatchObject({ latitude: 30.2084, longitude: 120.2103 })
  expect(satellite.longitude - map.longitude).toBeCloseTo(-0.0045, 3)

  simulation.faults.position = 'hangs'
  // The expectation is attached before the clock moves, so the rejection already has a handler
  // when the timeout fires.
  const hanging = expect(getPosition({ timeout: 4000 })).rejects.toMatchObject({ code: 3 })
  await vi.advanceTimersByTimeAsync(4000)
  await hanging
})

it('names the place on demand, and does without when the map service is silent', async () => {
  const address = { province: '浙江省', city: '杭州市', district: '滨江区', street: '江南大道' }
  // The first lookup succeeds and the second is rejected, which must cost only the address and not
  // the position.
  provideAddresses(vi.fn().mockResolvedValueOnce(address).mockRejectedValueOnce({ code: -100 }))
  const both = Promise.all([getPosition({ geocode: true }), getPosition({ geocode: true })])
  await vi.advanceTimersByTimeAsync(1000)
  const [named, unnamed] = await both
  expect(named.address).toEqual(address)
  expect(unnamed).toMatchObject({ accuracy: 12 })
  expect(unnamed).not.toHaveProperty('address')
})
