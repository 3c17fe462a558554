import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { phoneStorage } from '@/kit/storage'
import { cacheUtil, sessionToken, UserUtil } from '@/phone/core/http'
import {
  type CarBaseInfo,
  type CarDetailInfo,
  type CarModalConfig,
  readCarBaseInfo,
  readCarDetailInfo,
  readCarModalConfig,
} from '@/phone/core/vehicleRecords'
import { getAllCars, getCarDetailInfo, getCarModalConfig, getFirstCar, markCurrentCar } from './api'
import { cachedPerVehicle, cacheIfChanged } from './cache'
import { type Reuse, sharedRequest, useLatestForRider } from './requests'
import { useUnreadStore } from './unread'

/** How the last look-up of the current vehicle ended. An empty store means "no vehicle" only when "loaded". */
export type LookupStatus = 'pending' | 'loaded' | 'failed'

const currentUserId = (): string => UserUtil.get()?.userId ?? ''
const currentCarKey = (userId: string): string => `home/${userId}/currCarUuid`

/** For a closed account. Otherwise a rider's vehicles stay cached for the next login. */
export function forgetVehicles(userId: string): void {
  phoneStorage
    .keys()
    .filter((key) => key.startsWith(`home/${userId}/`))
    .forEach(phoneStorage.remove)
}

/** The rider's current vehicle. Its cached records are shown before the first response. */
export const useVehicleStore = defineStore('vehicle', () => {
  /** Of the current vehicle's cache keys; "" without a vehicle. The other stores follow it. */
  const cachePrefix = shallowRef('')
  const baseInfo = cachedPerVehicle(cachePrefix, 'carBaseInfo', readCarBaseInfo)
  const detailInfo = cachedPerVehicle(cachePrefix, 'carDetailInfo', readCarDetailInfo)
  const modalConfig = cachedPerVehicle(cachePrefix, 'carModalConfig', readCarModalConfig)
  const lookupStatus = shallowRef<LookupStatus>('pending')
  const appDataInited = shallowRef(false)
  /** Kept here because a logout removes the saved user before it resets the store. */
  let ownerId = ''

  const latestLookup = useLatestForRider()
  const shareLookup = sharedRequest(sessionToken)

  function select(userId: string, carUuid: string): void {
    ownerId = userId
    cachePrefix.value = userId && carUuid ? `home/${userId}/${carUuid}` : ''
    if (cachePrefix.value) appDataInited.value = true
  }

  /** Restores the vehicle of the last run, once. */
  function initAppData(): void {
    const userId = currentUserId()
    if (appDataInited.value || !userId) return
    const carUuid = cacheUtil.get(currentCarKey(userId))
    if (typeof carUuid === 'string') select(userId, carUuid)
  }

  /** After a logout, or when the rider has no vehicle left. The vehicle's records stay cached. */
  function resetAppData(): void {
    const userId = currentUserId() || ownerId
    if (userId) cacheUtil.del(currentCarKey(userId))
    select('', '')
    baseInfo.save({})
    lookupStatus.value = UserUtil.isLogin() ? 'loaded' : 'pending'
    useUnreadStore().reset()
  }

  function setCarBaseInfo(car: CarBaseInfo): void {
    const { carUuid = '', webServiceDate = '' } = car
    const userId = currentUserId()
    select(userId, carUuid)
    baseInfo.save({ ...car, webServiceDateStr: webServiceDate.slice(0, 10) })
    if (cachePrefix.value) cacheIfChanged(currentCarKey(userId), carUuid)
  }

  /** Asks the back-end which vehicle is current, then loads its details and its model's features. */
  async function getCurrCarInfo(reuse: Reuse = {}): Promise<void> {
    if (UserUtil.isLogin()) await shareLookup(lookUp, reuse)
  }

  async function lookUp(): Promise<void> {
    const isLatest = latestLookup.start()
    try {
      const marked = await getFirstCar({ userCarUseState: 1 })
      const car = marked ?? (await getFirstCar())
      if (!isLatest()) return

      if (car?.carVin && !marked) {
        await markCurrentCar(car.carVin)
        if (!isLatest()) return
      }
      if (car?.carUuid) await makeCurrent(car, isLatest)
      else resetAppData()
    } catch (reason) {
      if (isLatest()) lookupStatus.value = 'failed'
      throw reason
    }
  }

  /**
   * Gives up a vehicle that was unbound on another phone. One that is still the rider's stays, even if that phone has made
   * another one current: the rider may be in the middle of something.
   */
  async function dropIfUnbound(): Promise<void> {
    const { carVin } = baseInfo.state.value
    const cars = await getAllCars()
    if (!cars.some((car) => car.carVin === carVin)) await getCurrCarInfo()
  }

  /** After the rider's first binding, "no vehicle" is stale. */
  function noteBinding(): void {
    if (cachePrefix.value) return
    lookupStatus.value = 'pending'
    // If this fails, the vehicle tab asks again when it is shown.
    getCurrCarInfo().catch(() => {})
  }

  /** Switches to the vehicle that the rider chose; look-ups that are still pending are dropped. */
  async function updateCurrCarInfo(car: CarBaseInfo): Promise<void> {
    latestLookup.cancel()
    await makeCurrent(car, latestLookup.start())
  }

  async function makeCurrent(car: CarBaseInfo, isLatest: () => boolean): Promise<void> {
    setCarBaseInfo({ ...car, userCarUseState: 1 })
    lookupStatus.value = 'loaded'
    const [details, model] = await Promise.all([
      getCarDetailInfo(car.carUuid),
      getCarModalConfig(car.carModelId),
    ])
    if (!isLatest() || car.carUuid !== baseInfo.state.value.carUuid) return
    if (details.carUuid) detailInfo.save(details)
    if (model.modelId) modalConfig.save(model)
  }

  return {
    carBaseInfo: baseInfo.state,
    carDetailInfo: detailInfo.state,
    carModalConfig: modalConfig.state,
    lookupStatus,
    appDataInited,
    cachePrefix,
    initAppData,
    resetAppData,
    setCarBaseInfo,
    setCarDetailInfo: (details: CarDetailInfo) => detailInfo.save(details),
    setCarModalConfig: (model: CarModalConfig) => modalConfig.save(model),
    getCurrCarInfo,
    dropIfUnbound,
    noteBinding,
    updateCurrCarInfo,
  }
})
