import { watch } from 'vue'
import { receivePush } from '@/kit/devices/push'
import { useUnreadStore } from '@/phone/store/unread'
import { takeSimulatedPushes } from './api'

/** A browser has no push service, so the simulated phone collects its messages whenever a new alarm is counted. */
export function relaySimulatedPushes(): void {
  const unread = useUnreadStore()
  watch(
    () => unread.messageNum,
    async (count, before) => {
      if (count > before) (await takeSimulatedPushes().catch(() => [])).forEach(receivePush)
    },
  )
}
