/*
 * Keeps the current vehicle's firmware tasks and a map of the task ids that the rider skipped.
 * Both are built on the vehicle store's `cachePrefix`, and the map is also saved. A fetch writes
 * its tasks only while `isLatest` still holds. `useOta` combines the two into the upgrades on
 * offer.
 */
import { defineStore, storeToRefs } from 'pinia'
import { asRecord } from '@/kit/data'
import { UserUtil } from '@/phone/core/http'
import type { OtaExcludeMap, OtaTask } from '@/phone/core/vehicleRecords'
import { getOtaTasks } from './api'
import { cachedPerVehicle, resetPerVehicle, setIfChanged } from './cache'
import { useLatestForRider } from './requests'
import { useVehicleStore } from './vehicle'

/**
 * Only the keys count: a cached `{ t1: false }` is read as `{ t1: true }`, so an id that is
 * present means skipped.
 */
const readExcluded = (cached: unknown): OtaExcludeMap =>
  Object.fromEntries(Object.keys(asRecord(cached)).map((taskId) => [taskId, true]))

/** The current vehicle's firmware upgrades, and those that the rider chose to skip. */
export const useUpgradesStore = defineStore('upgrades', () => {
  const { carBaseInfo, cachePrefix } = storeToRefs(useVehicleStore())
  const otaData = resetPerVehicle<OtaTask[]>(cachePrefix, [])
  const excluded = cachedPerVehicle(cachePrefix, 'otaExclude', readExcluded)
  const latest = useLatestForRider(() => carBaseInfo.value.carVin)

  function setOtaData(tasks: OtaTask[]): void {
    setIfChanged(otaData, tasks)
  }

  function skipUpgradeVersion({ taskId, skip }: { vin?: string; taskId?: string; skip?: boolean }): void {
    if (!taskId) return
    // Works on a copy, and takes the id out again unless `skip` is true. Leaving `skip` out
    // therefore un-skips the task.
    const skipped = { ...excluded.state.value, [taskId]: true }
    if (!skip) delete skipped[taskId]
    excluded.save(skipped)
  }

  async function getCurrCarOtaData(): Promise<void> {
    const { carUuid, carVin } = carBaseInfo.value
    if (!UserUtil.isLogin() || !carUuid) return
    const isLatest = latest.start()
    const tasks = await getOtaTasks(carVin)
    if (isLatest()) setOtaData(tasks)
  }

  return { otaData, otaExclude: excluded.state, setOtaData, skipUpgradeVersion, getCurrCarOtaData }
})
