/*
 * Plays through the races in useGarage between loading the list, looking up the current vehicle
 * and switching to another one. The back-end calls are mocked, while the vehicle store is real and
 * starts afresh for each test. Promises that a test resolves by hand fix the order in which
 * answers arrive. Where a watcher starts the work, there is no promise to await, so the test polls
 * with vi.waitFor.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import type { PageOfRows } from '@/kit/lists'
import { showUser } from '@/kit/login'
import { openProtectedStorage } from '@/kit/storage/protected'
import type { CarBaseInfo } from '@/phone/core/vehicleRecords'
import { getCars, getFirstCar, markCurrentCar } from '@/phone/store/api'
import { useVehicleStore } from '@/phone/store/vehicle'
import { useGarage } from './useGarage'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages')
vi.mock('@/phone/core/widget')
vi.mock('@/phone/store/api')

/**
 * Builds new objects on each call, because useGarage writes its marks into the rows it was given.
 */
const rows = (current: 'A' | 'B'): CarBaseInfo[] =>
  ['A', 'B'].map((carVin) => ({ carVin, userCarUseState: carVin === current ? 1 : 0 }))

beforeEach(() => void setActivePinia(createPinia()))

it('marks the vehicle that was switched to while the list was loading again', async () => {
  vi.mocked(getFirstCar).mockResolvedValue(rows('A')[0])
  vi.mocked(markCurrentCar).mockResolvedValue()
  vi.mocked(getCars).mockResolvedValueOnce({ rows: rows('A') })
  const { cars, switchTo } = effectScope().run(useGarage)!
  await cars.reload()

  // This list is held back until the switch is through, and then still marks A. By then currentVin
  // has gone from undefined to B, so useGarage marks the rows anew before it returns them: [0, 1].
  let answer = (_: PageOfRows<CarBaseInfo>): void => {}
  vi.mocked(getCars).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const reloaded = cars.reload()
  await switchTo(cars.rows[1]!)
  answer({ rows: rows('A') })
  await reloaded
  expect(cars.rows.map(({ userCarUseState }) => userCarUseState)).toEqual([0, 1])
})

it('marks the vehicle that became current only after the list was asked for', async () => {
  vi.mocked(getCars).mockResolvedValueOnce({ rows: rows('A') })
  // The list marks A, but the look-up names B. useGarage then moves the mark and sends no switch.
  vi.mocked(getFirstCar).mockResolvedValue({ carVin: 'B' })
  const { cars } = effectScope().run(useGarage)!
  await cars.reload()
  await vi.waitFor(() => expect(cars.rows).toEqual(rows('B')))
})

it('ends with the vehicle that was tapped while another one was being made current', async () => {
  // Undefined means that no vehicle is current, so useGarage itself switches to the first, A. A
  // failed look-up would count as null there and change nothing.
  vi.mocked(getFirstCar).mockResolvedValue(undefined)
  vi.mocked(getCars).mockResolvedValueOnce({ rows: [{ carVin: 'A' }, { carVin: 'B' }] })
  let answer = (): void => {}
  vi.mocked(markCurrentCar)
    .mockReset()
    .mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
    .mockResolvedValue()
  const { cars, switchTo } = effectScope().run(useGarage)!
  await cars.reload()
  await vi.waitFor(() => expect(markCurrentCar).toHaveBeenCalledWith('A'))
  // The tap on B comes while the request for A is still open. Once that is answered, A is no
  // longer wanted, so it is neither announced nor marked, and B is sent after it.
  const switched = switchTo(cars.rows[1]!)
  answer()
  await switched
  expect(markCurrentCar).toHaveBeenLastCalledWith('B')
  expect(cars.rows).toEqual(rows('B'))
})

it.each([
  ['without an answer', { message: 'lost', isUnanswered: true }],
  ['to a vehicle that was unbound on another phone', { message: 'refused' }],
])('shows what is true after a switch %s', async (_, reason) => {
  vi.mocked(getFirstCar).mockResolvedValue(rows('B')[1])
  vi.mocked(markCurrentCar).mockRejectedValue(reason)
  // The first list marks A and later ones mark B, which is the truth that the reload after the
  // rejection has to bring in.
  vi.mocked(getCars)
    .mockResolvedValueOnce({ rows: rows('A') })
    .mockResolvedValue({ rows: rows('B') })
  const { cars, switchTo } = effectScope().run(useGarage)!
  await cars.reload()
  await switchTo(cars.rows[1]!)
  await vi.waitFor(() => expect(cars.rows).toEqual(rows('B')))
})

it('tries only once to make a vehicle current that nobody chose', async () => {
  vi.mocked(getFirstCar).mockResolvedValue(undefined)
  vi.mocked(markCurrentCar).mockReset().mockRejectedValueOnce({ message: 'lost', isUnanswered: true })
  // A new array each time would set off the watcher on every reload, so a failed switch that
  // caused a reload would begin again without end.
  vi.mocked(getCars).mockImplementation(async () => ({ rows: rows('A') }))
  const { cars } = effectScope().run(useGarage)!
  await cars.reload()
  // Lets the pending promises finish first, so that a second attempt would be counted.
  await new Promise((resolve) => setTimeout(resolve))
  expect(markCurrentCar).toHaveBeenCalledOnce()
})

it('shows a vehicle to nobody but the rider who switched to it', async () => {
  await openProtectedStorage()
  vi.mocked(markCurrentCar).mockReset().mockResolvedValue()
  const { switchTo } = effectScope().run(useGarage)!
  const switched = switchTo({ carVin: 'B', carUuid: 'b' })
  // The login is tracked from the call of switchTo, so this change of user falls within the
  // switch, and the vehicle must not reach the store.
  showUser('the next rider')
  await switched
  expect(useVehicleStore().carBaseInfo).toEqual({})
})

it('drops the current vehicle once it was unbound on another phone', async () => {
  const [first, next] = [rows('A'), rows('B').slice(1)]
  vi.mocked(getFirstCar).mockResolvedValueOnce(first[0]).mockResolvedValue(next[0])
  vi.mocked(getCars).mockResolvedValueOnce({ rows: first }).mockResolvedValue({ rows: next })
  const vehicle = useVehicleStore()
  vehicle.setCarBaseInfo({ carVin: 'A' })
  const { cars } = effectScope().run(useGarage)!
  await cars.reload()
  // The store now names B while the list still marks A. This mismatch is what makes the watcher
  // load the list again.
  vehicle.setCarBaseInfo({ carVin: 'B' })
  await vi.waitFor(() => expect(cars.rows).toEqual(next))
})
