/*
 * Holds the current vehicle's records and decides under which rider and vehicle they are stored,
 * for example in home/7/red. Opening such a folder reloads the kept records and empties those that
 * are never stored. The other setters write to whichever folder is open, so the base record has to
 * be set before the details that belong to it.
 */
import { shallowRef } from 'vue'
import { asRecord } from '@/kit/data'
import { cacheUtil, UserUtil } from '@/phone/core/http'
import {
  type CarBaseInfo,
  type CarDetailInfo,
  type CarModalConfig,
  type CarRealTimeData,
  type OtaExcludeMap,
  type OtaTask,
  readCarBaseInfo,
  readCarDetailInfo,
  readCarModalConfig,
  readCarRealTimeData,
  type TaskDataMap,
  type TerParamMap,
} from '@/phone/core/vehicleRecords'
import { createVehicleMemory, remember, replace } from './memory'
import { carPictures } from './pictures'

const currentCarKey = (userId: string): string => `home/${userId}/currCarUuid`

/**
 * Only the keys matter: a stored taskId is excluded whatever value it has.
 */
const readExcluded = (stored: unknown): OtaExcludeMap =>
  Object.fromEntries(Object.keys(asRecord(stored)).map((taskId) => [taskId, true]))

export type VehicleRecords = ReturnType<typeof vehicleRecords>

/** The current vehicle's records. What the phone keeps of them is on the screen before the first answer. */
export function vehicleRecords() {
  const memory = createVehicleMemory()
  const baseInfo = memory.kept('carBaseInfo', readCarBaseInfo)
  const detailInfo = memory.kept('carDetailInfo', readCarDetailInfo)
  const realTimeData = memory.kept('carRealTimeData', readCarRealTimeData)
  const modalConfig = memory.kept('carModalConfig', readCarModalConfig)
  const excluded = memory.kept('otaExclude', readExcluded)
  const { setCurrentCarImg, ...pictures } = carPictures(memory)

  const otaData = memory.passing<OtaTask[]>([])
  const terParam = memory.passing<TerParamMap>({})
  const terParamSetted = memory.passing(false)
  const inductionUnlockStatus = memory.passing<boolean | null>(null)
  const taskData = memory.passing<TaskDataMap>({})
  const taskDataSetted = memory.passing(false)

  const appDataInited = shallowRef(false)
  /** A logout forgets the user before it empties the records. */
  let owner = ''

  function show(userId: string, carUuid: string): void {
    owner = userId
    // If either id is missing the folder is '', and later saves change the screen but store
    // nothing.
    memory.open(userId && carUuid ? `home/${userId}/${carUuid}` : '')
    // Only a real folder sets the flag, so the start can be tried again until a vehicle is known.
    if (memory.folder()) appDataInited.value = true
  }

  function initAppData(): void {
    const userId = UserUtil.get()?.userId
    // Each polling pass comes through here; opening the folder again would empty the parameters
    // and tasks every time.
    if (appDataInited.value || !userId) return
    const carUuid = cacheUtil.get(currentCarKey(userId))
    if (typeof carUuid === 'string') show(userId, carUuid)
  }

  /** The vehicle's own records stay on the phone for the next time. */
  function forgetVehicle(): void {
    // Read before show sets owner to ''. With rider 7 already logged out, owner still leads to
    // home/7/currCarUuid.
    const userId = UserUtil.get()?.userId || owner
    if (userId) cacheUtil.del(currentCarKey(userId))
    show('', '')
  }

  function setCarBaseInfo(vehicle: CarBaseInfo): void {
    const { carUuid = '', webServiceDate = '', carAppearanceUrls = '' } = vehicle
    const userId = UserUtil.get()?.userId ?? ''
    // The rider counts as well, since two riders may have the same vehicle but separate folders.
    // If both are unchanged the folder stays open, which spares the fields that are never stored.
    if (carUuid !== baseInfo.state.value.carUuid || userId !== owner) show(userId, carUuid)
    // Has to follow show, or the record would land in the previous vehicle's folder.
    baseInfo.save({ ...vehicle, webServiceDateStr: webServiceDate.slice(0, 10) })
    if (!memory.folder()) return
    remember(currentCarKey(userId), carUuid)
    setCurrentCarImg(carAppearanceUrls)
  }

  function setTerParam(params: TerParamMap): void {
    replace(terParam, params)
    // Tells an empty answer from none at all, which the map by itself can't show.
    terParamSetted.value = true
  }

  function setTaskData(tasks: TaskDataMap): void {
    replace(taskData, tasks)
    taskDataSetted.value = true
  }

  function skipUpgradeVersion(choice: { vin?: string; taskId?: string; skip?: boolean }): void {
    const { taskId, skip = false } = choice
    if (!taskId) return
    // A copy, because a map changed in place would equal itself in the comparison and the screen
    // wouldn't follow.
    const skipped = { ...excluded.state.value, [taskId]: true }
    // A call without skip takes the task off the list again.
    if (!skip) delete skipped[taskId]
    excluded.save(skipped)
  }

  return {
    appDataInited,
    carBaseInfo: baseInfo.state,
    carDetailInfo: detailInfo.state,
    carRealTimeData: realTimeData.state,
    carModalConfig: modalConfig.state,
    otaExclude: excluded.state,
    ...pictures,
    otaData,
    terParam,
    terParamSetted,
    inductionUnlockStatus,
    taskData,
    taskDataSetted,

    initAppData,
    forgetVehicle,
    setCarBaseInfo,
    setCarDetailInfo: (details: CarDetailInfo) => detailInfo.save(details),
    setCarRealTimeData: (values: CarRealTimeData) => realTimeData.save(values),
    setCarModalConfig: (model: CarModalConfig) => modalConfig.save(model),
    setOtaData: (tasks: OtaTask[]) => replace(otaData, tasks),
    setTerParam,
    setInductionUnlockStatus: (isOn: boolean) => replace<boolean | null>(inductionUnlockStatus, isOn),
    setTaskData,
    skipUpgradeVersion,
  }
}
