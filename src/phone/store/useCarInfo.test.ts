import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { phoneStorage } from '@/kit/storage'
import { openProtectedStorage } from '@/kit/storage/protected'
import { UserUtil } from '@/phone/core/http'
import { openPagePopup } from '@/phone/core/pagePopup'
import { open } from '@/phone/core/routes'
import type { CarRealTimeData } from '@/phone/core/vehicleRecords'
import { useLiveDataStore } from './liveData'
import { useVehicleStore } from './vehicle'
import { RENEWAL_PAGE, useCarInfo } from './useCarInfo'

vi.mock('@/kit/pages')
vi.mock('@/kit/feedback')
const popup = vi.hoisted(() => ({ once: vi.fn() }))
vi.mock('@/phone/core/pagePopup', () => ({ openPagePopup: vi.fn(async () => popup) }))

const SETTINGS = '/pages/home/userCar/carSetting'
const PAST_TRIPS = '/pages/home/userCar/pastTrip'

let liveData: ReturnType<typeof useLiveDataStore>
let vehicle: ReturnType<typeof useVehicleStore>
let car: ReturnType<typeof useCarInfo>

beforeEach(async () => {
  vi.clearAllMocks()
  phoneStorage.clear()
  await openProtectedStorage()
  UserUtil.save({ userId: '7', SHIRO_SESSION_ID: 'token' })
  setActivePinia(createPinia())
  liveData = useLiveDataStore()
  vehicle = useVehicleStore()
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

describe('the way to another car page', () => {
  it.each([
    ['open service', 1, undefined, PAST_TRIPS, true],
    ['unknown service', undefined, undefined, PAST_TRIPS, true],
    ['last day over', 0, undefined, PAST_TRIPS, false],
    ['last day over, a page without live data', 0, undefined, SETTINGS, true],
    ['last day over, a test user', 0, 1, PAST_TRIPS, true],
  ] as const)('%s', (_, webServiceResidue, testUserTag, route, isOpened) => {
    UserUtil.save({ userId: '7', SHIRO_SESSION_ID: 'token', testUserTag })
    vehicle.setCarDetailInfo({ webServiceResidue })
    car.jumpPage(route)
    expect(vi.mocked(open).mock.calls.map(([url]) => url)).toEqual(isOpened ? [route] : [])
    expect(openPagePopup).toHaveBeenCalledTimes(isOpened ? 0 : 1)
  })

  it('needs a vehicle, except to the garage', () => {
    vehicle.resetAppData()
    car.jumpPage(SETTINGS)
    expect(toast).toHaveBeenCalledOnce()
    expect(open).not.toHaveBeenCalled()
    car.jumpPage('/pages/baseInfo/myGarage/myGarage')
    expect(open).toHaveBeenCalledOnce()
  })

  it('leads to the renewal when the rider wants it', async () => {
    vehicle.setCarDetailInfo({ webServiceResidue: -1 })
    expect(car.checkWebServiceExpired()).toBe(true)
    await Promise.resolve()
    const [, answer] = popup.once.mock.lastCall ?? []
    answer({ name: 'cancel' })
    expect(open).not.toHaveBeenCalled()
    answer({ name: 'confirm' })
    expect(open).toHaveBeenCalledWith(RENEWAL_PAGE, {
      messages: { getCarVin: expect.objectContaining({ carVin: 'VIN' }), getCarUuid: expect.anything() },
    })
  })
})
