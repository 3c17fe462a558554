import { defineStore, storeToRefs } from 'pinia'
import { computed, watch } from 'vue'
import { withTimeout } from '@/kit/timeout'
import { afterPaint } from '@/kit/views/measure'
import { UserUtil } from '@/phone/core/http'
import { type CarRealTimeData, readCarRealTimeData } from '@/phone/core/vehicleRecords'
import { getRealTimeData } from './api'
import { cachedPerVehicle, resetPerVehicle } from './cache'
import { useLatestForRider } from './requests'
import { useVehicleStore } from './vehicle'

/** One lost polling pass is no reason to alarm the rider; the third in a row is. */
const MAX_UNANSWERED_REQUESTS = 2
const BRIEF_WAIT_MS = 200
const LONGER_WAIT_MS = 500

/** What the current vehicle reports: lock, fuel, position and so on. */
export const useLiveDataStore = defineStore('liveData', () => {
  const { carBaseInfo, cachePrefix, lookupStatus } = storeToRefs(useVehicleStore())
  const realTimeData = cachedPerVehicle(cachePrefix, 'carRealTimeData', readCarRealTimeData)
  /** Counted when they are sent, so that a silent back-end is noticed before its requests time out. */
  const unansweredRequests = resetPerVehicle(cachePrefix, 0)
  const hasFailed = resetPerVehicle(cachePrefix, false)
  const latest = useLatestForRider(() => cachePrefix.value)
  let lastRequest = Promise.resolve()
  let briefWait: Promise<void> | undefined
  let longerWait: Promise<void> | undefined

  /** False until the vehicle has reported once, in this run or an earlier one. */
  const hasLiveData = computed(() => Object.keys(realTimeData.state.value).length > 0)
  const isUnreachable = computed(
    () => unansweredRequests.value > MAX_UNANSWERED_REQUESTS || (hasFailed.value && !hasLiveData.value),
  )

  function setCarRealTimeData(values: CarRealTimeData): void {
    realTimeData.save(values)
    unansweredRequests.value = 0
  }

  function getCurrCarRealTimeData(): Promise<void> {
    return (lastRequest = load())
  }

  /**
   * Gives the launch's request a moment to end, so that the first screen needn't show the stored values and correct them
   * at once. While the vehicle isn't known, it waits for that instead: drawing first would hold back the question for
   * live data. Later screens, such as the one after a login, have nothing to wait for.
   */
  const waitBriefly = (): Promise<void> => (briefWait ??= launchAnswered(BRIEF_WAIT_MS))

  /** Resolves once the launch's live data has been painted, or after a moment: what can follow mustn't delay it. */
  async function afterFirstPaint(): Promise<void> {
    await (longerWait ??= launchAnswered(LONGER_WAIT_MS))
    await afterPaint()
  }

  function launchAnswered(timeoutMs: number): Promise<void> {
    const isUnknown = UserUtil.isLogin() && !carBaseInfo.value.carVin && lookupStatus.value === 'pending'
    return withTimeout(isUnknown ? lookupEnded() : lastRequest, timeoutMs).catch(() => {})
  }

  const lookupEnded = (): Promise<void> =>
    new Promise((resolve) => watch(lookupStatus, () => resolve(), { once: true, flush: 'sync' }))

  async function load(): Promise<void> {
    const { carVin, carUuid } = carBaseInfo.value
    if (!UserUtil.isLogin() || !carVin) return
    const isLatest = latest.start()
    unansweredRequests.value++
    try {
      const values = await getRealTimeData(carVin)
      if (!values?.carUuid || values.carUuid !== carUuid) noteFailure(carVin)
      else if (isLatest()) setCarRealTimeData(values)
    } catch (reason) {
      noteFailure(carVin)
      throw reason
    }
  }

  function noteFailure(carVin: string): void {
    if (carVin === carBaseInfo.value.carVin) hasFailed.value = true
  }

  return {
    carRealTimeData: realTimeData.state,
    hasLiveData,
    isUnreachable,
    setCarRealTimeData,
    getCurrCarRealTimeData,
    waitBriefly,
    afterFirstPaint,
  }
})
