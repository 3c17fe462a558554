/*
 * Loads the terminal's parameters and its last remote tasks, and holds them until the vehicle
 * changes. Both requests need a login and a terminal id, and each stores its answer only if it is
 * still the latest for that rider and terminal. Requests for parameters can be shared between
 * callers; those for tasks are sent each time. The two "Setted" flags tell an empty answer from
 * one that has yet to come.
 */
import { defineStore, storeToRefs } from 'pinia'
import { asFlag } from '@/kit/data'
import { UserUtil } from '@/phone/core/http'
import type { TaskDataMap, TerParamMap } from '@/phone/core/vehicleRecords'
import { getLastNfcTasks, getTerminalParams } from './api'
import { resetPerVehicle, setIfChanged } from './cache'
import { type Reuse, sharedRequest, useLatestForRider } from './requests'
import { useVehicleStore } from './vehicle'

/** The parameters and the last remote tasks of the current vehicle's telematics terminal. */
export const useTerminalStore = defineStore('terminal', () => {
  const { carBaseInfo, cachePrefix } = storeToRefs(useVehicleStore())
  const terParam = resetPerVehicle<TerParamMap>(cachePrefix, {})
  const terParamSetted = resetPerVehicle(cachePrefix, false)
  /** Whether the vehicle unlocks when the phone comes near; null while unknown. */
  const inductionUnlockStatus = resetPerVehicle<boolean | null>(cachePrefix, null)
  const taskData = resetPerVehicle<TaskDataMap>(cachePrefix, {})
  const taskDataSetted = resetPerVehicle(cachePrefix, false)
  /** The last request for the tasks failed: one that is running may be missing. */
  const taskDataFailed = resetPerVehicle(cachePrefix, false)

  const currentTerminalId = () => carBaseInfo.value.terminalId
  const latestParams = useLatestForRider(currentTerminalId)
  const shareParamsRequest = sharedRequest(currentTerminalId)
  const latestTasks = useLatestForRider(currentTerminalId)

  function setTerParam(params: TerParamMap): void {
    const sensorUnlock = params.SENSOR_UNLOCK_FUNC ?? null
    // An answer without this parameter keeps the status known so far. A value of '1' gives true.
    if (sensorUnlock !== null) inductionUnlockStatus.value = asFlag(sensorUnlock)
    setIfChanged(terParam, params)
    terParamSetted.value = true
  }

  function setTaskData(tasks: TaskDataMap): void {
    setIfChanged(taskData, tasks)
    taskDataSetted.value = true
    // Ends the repeats, since the polling loop asks again for as long as this is set.
    taskDataFailed.value = false
  }

  async function getTerParamVal({ params, maxAgeMs }: Reuse & { params?: object } = {}): Promise<void> {
    const terminalId = currentTerminalId()
    if (!UserUtil.isLogin() || !terminalId) return
    const load = async () => {
      // Started inside `load`, which runs only when a request is really sent. A caller that joins
      // an earlier request starts none.
      const isLatest = latestParams.start()
      const values = await getTerminalParams(terminalId, params)
      if (values && isLatest()) setTerParam(values)
    }
    // Without maxAgeMs a request is sent each time. With 3000, one sent 2000 ms ago for the same
    // terminal is shared, and so is its failure.
    await shareParamsRequest(load, { maxAgeMs })
  }

  async function queryTaskData(): Promise<void> {
    const terminalId = currentTerminalId()
    if (!UserUtil.isLogin() || !terminalId) return
    const isLatest = latestTasks.start()
    try {
      const tasks = await getLastNfcTasks(terminalId)
      if (isLatest()) setTaskData(tasks)
    } catch (reason) {
      // An outdated failure says nothing about the present vehicle or rider, so it must not start
      // repeats.
      if (isLatest()) taskDataFailed.value = true
      throw reason
    }
  }

  return {
    terParam,
    terParamSetted,
    inductionUnlockStatus,
    taskData,
    taskDataSetted,
    taskDataFailed,
    setTerParam,
    setTaskData,
    getTerParamVal,
    queryTaskData,
  }
})
