import { watch } from 'vue'
import { bus } from '@/kit/bus'
import { onShow, usePolling } from '@/kit/pages'
import { POLLING_PERIOD_MS } from '@/phone/store/polling'
import { useVehicleRecord } from '@/phone/store/useVehicleRecord'
import { getLastTask } from './api'
import { isPending, type RemoteSetting } from './model'

/** Follows the settings that the vehicle has yet to carry out, and calls `onSettled` when one of them has ended. */
export function usePendingSettings(settings: () => RemoteSetting[], onSettled: () => void) {
  const pending = useVehicleRecord(
    async ({ terminalId }) => {
      const asked = settings()
      const tasks = await Promise.all(asked.map((setting) => getLastTask(terminalId, setting)))
      return asked.filter((_, index) => isPending(tasks[index])).map(({ prop }) => prop)
    },
    { quiet: true },
  )
  const count = () => pending.data?.length ?? 0

  onShow(() => pending.reload())
  // The rider may be back here before a change has been sent.
  bus.on('settingSent', () => void pending.reload())
  // Also after a failure, since a change under way would otherwise seem never to have been sent.
  usePolling(POLLING_PERIOD_MS, () => (count() > 0 || pending.failure !== undefined) && pending.reload())
  watch(() => settings().length, pending.reload)
  watch(count, (now, before) => now < before && onSettled())

  return ({ prop }: RemoteSetting): boolean => pending.data?.includes(prop) ?? false
}
