/*
 * Holds the task that an upgrade page shows and keeps its status current. The task is handed over
 * through the page's channel or looked up by the page's query; from then on queryStatus merges
 * newer answers into it, called on load, by the watcher on the store and by the polling while the
 * phase is running. A changed status is announced as 'updated'. The queries share one latest
 * guard, so that a late answer can't overwrite a newer state.
 */
import { computed, watch } from 'vue'
import { onLoad, useChannel, usePage, usePolling } from '@/kit/pages'
import { showFailure, useLatest } from '@/kit/state'
import { t } from '@/kit/text'
import { getOtaTasks } from '@/phone/store/api'
import { useUpgradesStore } from '@/phone/store/upgrades'
import { currentVehicleIds, useVehicleRecord } from '@/phone/store/useVehicleRecord'
import { getTaskStatus } from './api'
import { phaseOf } from './model'

const POLL_INTERVAL_MS = 3000
/** Any status that is neither "offered" nor final; it stands until the back-end reports its own. */
const JUST_STARTED = 2

/** The upgrade that the page was opened for, followed while it runs. */
export function useUpgradeTask() {
  const { query } = usePage()
  const channel = useChannel<'/pages/baseInfo/deviceDetail/upgradeState'>()
  const upgrades = useUpgradesStore()
  const latest = useLatest({ subject: () => currentVehicleIds().carVin })

  const task = useVehicleRecord(async ({ carVin }) => {
    // A task id in the query decides alone; the part's name counts only without one.
    const found = (await getOtaTasks(carVin)).find(({ taskId, partsName }) =>
      query.taskId ? taskId === query.taskId : partsName === query.partsName,
    )
    if (!found) throw new Error(t('app.otaTip12'))
    return found
  })
  const phase = computed(() => task.data && phaseOf(task.data))

  async function queryStatus(): Promise<void> {
    const held = task.data
    if (!held?.taskId) return
    const isLatest = latest.start()
    const status = await getTaskStatus(currentVehicleIds().carVin, held.taskId)
    if (!isLatest()) return
    const { taskStatus, failureReason, retryTimes = held.retryTimes, progress = 0 } = status
    // Without a status in the answer only the progress changes, falling to 0 if that is missing
    // too; the held status stays.
    task.data = { ...held, progress, ...(taskStatus && { taskStatus, failureReason, retryTimes }) }
    if (taskStatus && taskStatus !== held.taskStatus) channel.emit('updated')
  }

  function noteStart(): void {
    // An answer still on its way may say 'offered' and would undo the start.
    latest.cancel()
    task.data = { ...task.data, taskStatus: JUST_STARTED, progress: 0 }
    channel.emit('updated')
  }

  channel.on('setData', (given) => (task.data = given))
  onLoad(() => (task.data ? queryStatus().catch(showFailure) : task.reload()))
  // The store's polling also sees a start whose response was lost, or one made on another phone.
  watch(
    () => upgrades.otaData.find(({ taskId }) => taskId === task.data?.taskId)?.taskStatus,
    (status) => status && status !== task.data?.taskStatus && queryStatus().catch(showFailure),
  )
  usePolling(POLL_INTERVAL_MS, queryStatus, { when: () => phase.value === 'running', onFailure: showFailure })

  return { task, phase, noteStart }
}
