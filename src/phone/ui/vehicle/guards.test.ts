/*
 * Checks who may open which car page through jumpPage, and what the renewal dialog does with the
 * rider's answer. Each test starts logged in, with a fresh store that holds one vehicle, so that
 * it changes just the condition it is about. Navigation and the dialog are mocked: a passed guard
 * shows as a call of open, a closed one as a toast or a popup.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { phoneStorage } from '@/kit/storage'
import { openProtectedStorage } from '@/kit/storage/protected'
import { UserUtil } from '@/phone/core/http'
import { openPagePopup } from '@/phone/core/pagePopup'
import { open } from '@/phone/core/routes'
import { useVehicleStore } from '@/phone/store/vehicle'
import { checkWebServiceExpired, jumpPage, RENEWAL_PAGE } from './guards'

vi.mock('@/kit/pages')
vi.mock('@/kit/feedback')
/**
 * One popup shared by all dialogs, so that a test can fetch the handler that askToRenew passed to
 * once.
 */
const popup = vi.hoisted(() => ({ once: vi.fn() }))
vi.mock('@/phone/core/pagePopup', () => ({ openPagePopup: vi.fn(async () => popup) }))

const SETTINGS = '/pages/home/userCar/carSetting'
const PAST_TRIPS = '/pages/home/userCar/pastTrip'

let vehicle: ReturnType<typeof useVehicleStore>

beforeEach(async () => {
  vi.clearAllMocks()
  phoneStorage.clear()
  await openProtectedStorage()
  UserUtil.save({ userId: '7', SHIRO_SESSION_ID: 'token' })
  setActivePinia(createPinia())
  vehicle = useVehicleStore()
  vehicle.setCarBaseInfo({ carUuid: 'red', carVin: 'VIN', nickName: '追风' })
})

describe('the way to another car page', () => {
  // With 0 days left pastTrip stays closed, as SERVICE_PAGES lists it, while carSetting opens; an
  // undefined count closes nothing.
  it.each([
    ['open service', 1, undefined, PAST_TRIPS, true],
    ['unknown service', undefined, undefined, PAST_TRIPS, true],
    ['last day over', 0, undefined, PAST_TRIPS, false],
    ['last day over, a page without live data', 0, undefined, SETTINGS, true],
    ['last day over, a test user', 0, 1, PAST_TRIPS, true],
  ] as const)('%s', (_, webServiceResidue, testUserTag, route, isOpened) => {
    UserUtil.save({ userId: '7', SHIRO_SESSION_ID: 'token', testUserTag })
    vehicle.setCarDetailInfo({ webServiceResidue })
    jumpPage(route)
    expect(vi.mocked(open).mock.calls.map(([url]) => url)).toEqual(isOpened ? [route] : [])
    expect(openPagePopup).toHaveBeenCalledTimes(isOpened ? 0 : 1)
  })

  it('needs a vehicle, except to the garage', () => {
    vehicle.resetAppData()
    jumpPage(SETTINGS)
    expect(toast).toHaveBeenCalledOnce()
    expect(open).not.toHaveBeenCalled()
    jumpPage('/pages/baseInfo/myGarage/myGarage')
    expect(open).toHaveBeenCalledOnce()
  })

  it('leads to the renewal of the vehicle that was named, when the rider wants it', async () => {
    vehicle.setCarDetailInfo({ webServiceResidue: -1 })
    expect(checkWebServiceExpired()).toBe(true)
    // askToRenew registers its handler only after awaiting openPagePopup, so pending microtasks
    // have to run first.
    await Promise.resolve()
    const [, answer] = popup.once.mock.lastCall ?? []
    answer({ name: 'cancel' })
    expect(open).not.toHaveBeenCalled()
    // The hand-over was taken before the dialog opened, so the answer still leads to VIN and not
    // to the vehicle that is current by now.
    vehicle.setCarBaseInfo({ carUuid: 'blue', carVin: 'another' })
    answer({ name: 'confirm' })
    expect(open).toHaveBeenCalledWith(RENEWAL_PAGE, {
      messages: { getCarVin: expect.objectContaining({ carVin: 'VIN' }), getCarUuid: expect.anything() },
    })
  })
})
