import { watch } from 'vue'
import { bus } from '@/kit/bus'
import { onShow, usePolling } from '@/kit/pages'
import type { LoadedRecord } from '@/kit/state'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import { POLLING_PERIOD_MS } from '@/phone/store/polling'
import { useVehicleRecord } from '@/phone/store/useVehicleRecord'
import { getLastTask } from './api'
import { isPending, type RemoteSetting, valueOf } from './model'
import { readUntilShown } from './readUntilShown'

/** Follows the settings that the vehicle has yet to carry out. Each stays pending until the details show its new value. */
export function usePendingSettings(settings: () => RemoteSetting[], details: LoadedRecord<CarDetailInfo>) {
  const pending = useVehicleRecord(
    async ({ terminalId, carUuid }) => {
      const found = await Promise.all(
        settings().map(async (setting) => ({ setting, task: await getLastTask(terminalId, setting) })),
      )
      const late = found.filter(
        ({ setting, task }) =>
          isListed(setting) &&
          task?.stage === 'executed' &&
          valueOf(setting, details.data ?? {}) !== task.value,
      )
      await Promise.all(late.map(({ setting, task }) => readUntilShown(setting, task?.value, carUuid)))
      if (late.length) await details.reload()
      return found.filter(({ task }) => isPending(task)).map(({ setting }) => setting.prop)
    },
    { quiet: true },
  )
  const isListed = ({ prop }: RemoteSetting): boolean => pending.data?.includes(prop) ?? false

  onShow(() => pending.reload())
  // The rider may be back here before a change has been sent.
  bus.on('settingSent', () => void pending.reload())
  // Also after a failure, since a change under way would otherwise seem never to have been sent.
  usePolling(
    POLLING_PERIOD_MS,
    () => (pending.data?.length || pending.failure !== undefined) && pending.reload(),
  )
  watch(() => settings().length, pending.reload)

  return isListed
}
