/*
 * Checks which part of the map is shown as positions, vehicles and taps change. The tests share
 * one set of refs: `open` fills in the positions and starts the composable, and later writes reach
 * its watcher at the next tick.
 */
import { beforeEach, expect, it } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { usePositionMap } from './usePositionMap'

const CAR = '120.1,30.1'
const USER = '120.2,30.2'

const parties = {
  carVin: ref('A'),
  carLocationLnglatStr: ref(''),
  userLocationLnglatStr: ref(''),
  userDirection: ref(0),
  carImgBase64: ref('car.png'),
  carImgWhRatio: ref(1.5),
}

function open(car: string, user: string) {
  // Both positions are written before the composable runs, because its immediate watcher picks the
  // opening view from them.
  parties.carLocationLnglatStr.value = car
  parties.userLocationLnglatStr.value = user
  return effectScope().run(() => usePositionMap(parties))!
}

const onCar = { center: [120.1, 30.1], zoom: 17 }
const onUser = { center: [120.2, 30.2], zoom: 17 }
const onBoth = { fitView: [true, [100, 100, 200, 100], 17] }

beforeEach(() => open('', ''))

it('goes round from the vehicle to the rider to both', () => {
  const { view, nextView, changeView } = open(CAR, USER)
  const seen = [view.value]
  for (const next of ['user', 'user_car', 'car']) {
    expect(nextView.value).toBe(next)
    changeView()
    seen.push(view.value)
  }
  expect(seen).toEqual([onCar, onUser, onBoth, onCar])
})

it('shows the rider in place of a vehicle without a position', () => {
  const { view, changeView } = open('', USER)
  expect(view.value).toEqual(onUser)
  // Three taps pass through `user_car`, `car` and back to `user`. Each falls back to the rider but
  // assigns a new view object, which is what `not.toBe` checks.
  for (let tap = 0; tap < 3; tap++) {
    const before = view.value
    changeView()
    expect(view.value).toEqual(onUser)
    expect(view.value).not.toBe(before)
  }
})

it('opens on the first position that comes, then lets the markers move alone', async () => {
  const { view, carM, changeView } = open('', '')
  // With no position at all this tap changes nothing, so the vehicle's position below still counts
  // as the first one.
  changeView()
  parties.carLocationLnglatStr.value = CAR
  await nextTick()
  expect(view.value).toEqual(onCar)
  parties.carLocationLnglatStr.value = '120.3,30.3'
  await nextTick()
  expect(view.value).toEqual(onCar)
  // The ratio 1.5 gives a height of 36 / 1.5 = 24 and an offset of 24 / 2 - 35 = -23.
  expect(carM.value?.markerCar).toMatchObject({ lng: '120.3', height: 24, offset: [0, -23] })
})

it('follows to the next vehicle once its position is known, unless the rider is looking at their own', async () => {
  const { view, changeView } = open(CAR, USER)
  parties.carVin.value = 'B'
  // While the position is empty, the composable still remembers `A` as the vehicle shown. That is
  // how it notices the change once the position of `B` arrives.
  parties.carLocationLnglatStr.value = ''
  await nextTick()
  parties.carLocationLnglatStr.value = '120.3,30.3'
  await nextTick()
  expect(view.value).toEqual({ center: [120.3, 30.3], zoom: 17 })
  changeView()
  parties.carVin.value = 'A'
  parties.carLocationLnglatStr.value = CAR
  await nextTick()
  expect(view.value).toEqual(onUser)
})
