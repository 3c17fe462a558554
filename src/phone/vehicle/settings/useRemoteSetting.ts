/*
 * Polls for the last task of one setting and, once it is executed, compares its value with the
 * vehicle's details to call it confirmed or failed. A change pauses the polling, asks the rider
 * and sends the value. Sends and queries share one guard, so that only the newest of them may
 * write the task. After a verdict the polling rests until the page is shown again, a value is sent
 * or the vehicle changes.
 */
import { computed, ref, watch } from 'vue'
import { failureText } from '@/kit/failure'
import { alert, confirm, loadingHider, showLoading, toast } from '@/kit/feedback'
import { onShow, usePolling } from '@/kit/pages'
import { type LoadedRecord, useAction, useLatest } from '@/kit/state'
import { t } from '@/kit/text'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import { currentVehicleIds, requireSameVehicle, type VehicleIds } from '@/phone/store/useVehicleRecord'
import { getLastTask, sendSetting } from './api'
import { type RemoteSetting, type SettingTask, valueOf } from './model'
import { readUntilShown } from './readUntilShown'

const POLL_INTERVAL_MS = 3000

/** Sends a new value to the vehicle and follows its task until the vehicle's details show it. */
export function useRemoteSetting(setting: RemoteSetting, details: LoadedRecord<CarDetailInfo>) {
  const task = ref<SettingTask>()
  /** Held apart from the task, so that no response can change what the rider is about to confirm. */
  const chosen = ref<string>()
  const isVerified = ref(false)
  const latest = useLatest({ subject: () => currentVehicleIds().carVin })

  const terminalId = () => details.data?.terminalId ?? ''

  const change = useAction(async (value: string) => {
    const car = currentVehicleIds()
    // Polling pauses during a change, but a query already under way must be cancelled too, or its
    // answer could replace the task while the question is open.
    latest.cancel()
    chosen.value = value
    const question = { title: t('app.attention'), content: t('app.needPowerOn'), confirmText: t('btn.set') }
    try {
      if (await confirm(question)) await send(car, value)
    } finally {
      // Also after a cancelled question, so that setVal falls back to the task's value.
      chosen.value = undefined
    }
  })

  async function send(car: VehicleIds, value: string): Promise<void> {
    // The question may have stayed open while another vehicle became current; car was noted before
    // it.
    requireSameVehicle(car)
    const isLatest = latest.start()
    task.value = undefined
    isVerified.value = false
    try {
      showLoading(t('app.loading'), { mask: true })
      await sendSetting(car.terminalId, setting, value).finally(loadingHider())
      if (isLatest()) task.value = { stage: 'waiting', value }
    } catch (reason) {
      // The task stays empty after a failed send, and polling then asks for the last one again.
      void alert(failureText(reason), { confirmText: t('btn.confirm') })
    }
  }

  async function queryTask(): Promise<void> {
    const isLatest = latest.start()
    const last = await getLastTask(terminalId(), setting)
    if (!isLatest()) return
    task.value = last
    if (last?.stage === 'executed') await verify(last, isLatest)
  }

  // Details that already show the value settle the task without a read. Otherwise up to five reads
  // follow, two seconds apart, and the task fails if none shows it.
  async function verify({ value }: SettingTask, isLatest: () => boolean): Promise<void> {
    let confirmed = details.data && valueOf(setting, details.data) === value ? details.data : undefined
    if (!confirmed) {
      showLoading(t('app.loading'), { mask: true })
      confirmed = await readUntilShown(setting, value, details.data?.carUuid, isLatest).finally(
        loadingHider(),
      )
    }
    if (!isLatest()) return
    details.data = confirmed ?? details.data
    task.value = { stage: confirmed ? 'confirmed' : 'failed', value }
    isVerified.value = true
  }

  watch(
    () => currentVehicleIds().carVin,
    () => {
      task.value = undefined
      isVerified.value = false
    },
  )
  onShow(() => (isVerified.value = false))
  usePolling(POLL_INTERVAL_MS, queryTask, {
    when: () => terminalId() !== '' && !change.isBusy && !isVerified.value,
    onFailure: (reason) => toast(failureText(reason, t('tip.tip260'))),
  })

  return { task, setVal: computed(() => chosen.value ?? task.value?.value), change }
}
