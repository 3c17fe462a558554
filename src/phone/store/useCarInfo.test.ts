/*
 * Checks the fuel bars that `useCarInfo` derives from the vehicle's details and its live data.
 * Each case begins with cleared storage, a saved login and a new Pinia, then sets both sources
 * through their stores and reads the computed result.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { phoneStorage } from '@/kit/storage'
import { openProtectedStorage } from '@/kit/storage/protected'
import { UserUtil } from '@/phone/core/http'
import type { CarRealTimeData } from '@/phone/core/vehicleRecords'
import { useLiveDataStore } from './liveData'
import { useVehicleStore } from './vehicle'
import { useCarInfo } from './useCarInfo'

let liveData: ReturnType<typeof useLiveDataStore>
let vehicle: ReturnType<typeof useVehicleStore>
let car: ReturnType<typeof useCarInfo>

beforeEach(async () => {
  phoneStorage.clear()
  await openProtectedStorage()
  // Has to precede `setCarBaseInfo`, which builds the cache prefix from the saved user's id.
  UserUtil.save({ userId: '7', SHIRO_SESSION_ID: 'token' })
  setActivePinia(createPinia())
  liveData = useLiveDataStore()
  vehicle = useVehicleStore()
  // Without a `carVin`, `carOil` would give its fixed 5 of 6 bars and ignore the values under
  // test.
  vehicle.setCarBaseInfo({ carUuid: 'red', carVin: 'VIN', nickName: '追风' })
  car = useCarInfo()
})

it.each<[string, number | undefined, CarRealTimeData, { val: number; max: number }]>([
  ['nothing reported yet', 30, {}, { val: 0, max: 6 }],
  ['a gauge of eight', 30, { selfFuelGridNumberStr: 3, totalGridNumTag: 8 }, { val: 3, max: 8 }],
  ['an expired service', 0, { selfFuelGridNumberStr: 3, totalGridNumTag: 8 }, { val: 6, max: 8 }],
])('fuel bars with %s', (_, webServiceResidue, values, bars) => {
  vehicle.setCarDetailInfo({ webServiceResidue })
  liveData.setCarRealTimeData(values)
  expect(car.carOil).toEqual(bars)
})
